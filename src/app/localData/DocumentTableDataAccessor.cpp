#include "app/localData/DocumentTableDataAccessor.h"

namespace aulivo {

void DocumentTableDataAccessor::updateContent(const localData::DocumentData& data)
{
    const Database::Parameters parameters = {
        {":title", data.title},
        {":description", data.description},
        {":public_key", data.publicKey},
        {":amf_url", data.amfURL},
    };
    db.executeUpsert(SqlData(uR"(
        insert into document (title, description, public_key, amf_url, regist_date, update_date)
        values (:title, :description, :public_key, :amf_url, current_timestamp, current_timestamp))"_s,
                             parameters),
                     SqlData(uR"(
        update document set title = :title, description = :description, update_date = current_timestamp
        where public_key = :public_key and amf_url = :amf_url)"_s,
                             parameters));
}

}  // namespace aulivo
