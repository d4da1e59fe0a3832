#pragma once

#include "data/settings/Setting.h"

namespace aulivo {

/// The settings of one session as the gateway returned them; each key has one getter. The result is neither checked
/// nor copied. The records derived from this one add the keys of their kind of session.
class SeminarDefine : public Object {
public:
    QString amfURL;         ///< gateway for later calls of the session
    QString playerVersion;  ///< the client's own version

    const TextSetting centerApplicationName{*this, "centerApplicationName"};
    const TextSetting whiteboardApplicationName{*this, "whiteboardApplicationName"};
    const TextSetting centerServerAddress{*this, "centerFmsAddress"};
    const TextSetting whiteBoardServerAddress{*this, "whiteboardFmsAddress"};
    const TextSetting imageStoreServer{*this, "storeServer"};
    const ListSetting protocolList{*this, "protocolList"};  ///< {protocol, port}, in the order to try
    const NumberSetting maxPreservedChatMessageLength{*this, "maxPreservedChatMessageLength"};
    const TextSetting inductionUrl{*this, "inductionUrl"};
    const ListSetting uploadedFilecabinetFiles{*this, "filecabinetFiles"};
    const TextSetting description{*this, "description"};
    const ListSetting formEnqueteSources{*this, "researchXML"};
    const ListSetting beforeFormEnqueteSources{*this, "beforeResearchXML"};
    const ListSetting afterFormEnqueteSources{*this, "afterResearchXML"};
    const TextSetting password{*this, "password"};
    const TextSetting passwordHash{*this, "passwordHash"};  ///< not empty: the user must know it
    const TextSetting userNameInputCaption{*this, "userNameInputCaption"};
    const TextSetting userName{*this, "userName"};
    const TextSetting tag{*this, "tag"};
    const ListSetting customAreaList{*this, "customAreaList"};
    const NumberSetting customAreaAcitveType{*this, "customAreaAcitveType"};  ///< the area active at the start
    const FlagSetting error{*this, "error"};

    [[nodiscard]] double userNameMaxLength() const;  ///< 32 unless the server gives a sensible number

    // Sent, too, but nobody reads them yet
    const TextSetting languageSourceFile{*this, "languageSourceFile"};
    const TextSetting skinSourceFile{*this, "skinSourceFile"};
    const TextSetting logoSourceFile{*this, "logoSourceFile"};
    const TextSetting crossdomainXmlUrl{*this, "crossdomainXMLUrl"};
    const NumberSetting policyFileLoadTimeoutDurationSeconds{*this, "policyfileLoadTimeoutDuration"};
    const TextSetting inductionMessage{*this, "inductionMessage"};
    const FlagSetting disableFileCabinet{*this, "disableFileCabinet"};
    const FlagSetting isPresenterLeft{*this, "isPresenterLeft"};
    const FlagSetting disableCopyright{*this, "disableCopyright"};
    const FlagSetting isEmbed{*this, "embedKey"};
    const TextSetting formEnqueteRenderURL{*this, "researchSwfUrl"};

    [[nodiscard]] const Value& getData() const { return _defineData; }  ///< the result itself, secrets included
    virtual void destroy();                                             ///< empties the record; `playerVersion` stays

protected:
    virtual void setData(const Value& data) { _defineData = data; }
    [[nodiscard]] static QString serverUrl(const QString& protocol, const QString& host, const QString& port,
                                           const QString& application)
    {
        return protocol + u"://"_s + host + u':' + port + u'/' + application;
    }

private:
    Value _defineData = Value::record();
};

template <auto convert>
auto Setting<convert>::operator()() const
{
    return convert(_record.getData()[_key]);
}

}  // namespace aulivo
