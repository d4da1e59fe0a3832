#include "app/database/SeminarDatabaseSchemaManager.h"

namespace aulivo {

QStringList SeminarDatabaseSchemaManager::getUpdateHitories() const
{
    return {
        uR"(create table ondemand (
            id integer primary key autoincrement,
            title text,
            description text,
            total_duration_second integer,
            public_key text not null,
            amf_url text not null,
            last_play_date datetime,
            regist_date datetime,
            update_date datetime,
            unique (public_key, amf_url)))"_s,
        uR"(create table enquete (
            id integer primary key autoincrement,
            enquete_id integer not null,
            amf_url text not null,
            regist_date datetime,
            update_date datetime,
            unique (enquete_id, amf_url)))"_s,
        uR"(create table passcode_amf_url (
            id integer primary key autoincrement,
            amf_url text not null,
            regist_date datetime,
            update_date datetime,
            unique (amf_url)))"_s,
        uR"(create table q_id (
            id integer primary key autoincrement,
            live_amf_url text,
            ondemand_amf_url text,
            qid_api_url text,
            portal_api_url text,
            qid_consumer_key text,
            qid_api_password text,
            qid_pw_change_url text,
            quazel_id text,
            qid_auth_token text,
            selected_contract_id text,
            qid_contracts text))"_s,
        u"insert into q_id (id) values (null)"_s,
        uR"(create table document (
            id integer primary key autoincrement,
            title text,
            description text,
            public_key text not null,
            amf_url text not null,
            last_play_date datetime,
            regist_date datetime,
            update_date datetime,
            unique (public_key, amf_url)))"_s,
        u"alter table ondemand add column resume_scene integer default 0"_s,
        u"alter table ondemand add column resume_second integer default 0"_s,
        u"alter table ondemand add column is_history integer default 1"_s,
    };
}

}  // namespace aulivo
