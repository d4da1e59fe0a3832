/*
 * Holds one questionnaire with its id and carries its answers to the service. sendAnswer() checks
 * them and hands over to sendForceAnswer(), which announces the sending and calls the subclass's
 * submitAnswer(); that builds the reply and comes back to submit(). The result of the call arrives
 * later as a complete or error event. initialize() has to run first, since it creates the call
 * that submit() needs.
 */
#include "business/questionnaires/FormEnqueteModel.h"

#include "core/gateway/AMFGetResultEvent.h"

namespace aulivo {

using Told = FormEnqueteModelEvent;

void FormEnqueteModel::initialize()
{
    ComponentModel::initialize();
    _call = make<AMFSubmitResearchReplyAction>();
    _call->addEventListener(AMFGetResultEvent::SUCCESS,
                            {this, [this] { dispatchEvent(make<Told>(Told::DID_COMPLETE_SUBMIT_DATA)); }});
    // A timeout is told in the same way as an error.
    _call->addEventListener({AMFGetResultEvent::ERROR, AMFGetResultEvent::TIMEOUT},
                            {this, [this] { dispatchEvent(make<Told>(Told::DID_ERROR_SUBMIT_DATA)); }});
}

void FormEnqueteModel::destroy()
{
    initData();
    _call.reset();  // what is under way still arrives
    ComponentModel::destroy();
}

void FormEnqueteModel::initData()
{
    setFormEnqueteData(nullptr, noId);
}

void FormEnqueteModel::setFormEnqueteData(const std::shared_ptr<FormEnqueteData>& data, int id)
{
    // Data and id change together, since isReceiving() looks only at the id and sendAnswer() only
    // at the data.
    _data = data;
    _id = id;
}

bool FormEnqueteModel::setFormEnqueteDataByXml(const QString& xml, int id)
{
    const auto data = FormEnqueteData::parse(xml);
    // XML that can't be read leaves the present questionnaire and its id in place.
    if (data)
        setFormEnqueteData(data, id);
    return data != nullptr;
}

void FormEnqueteModel::sendAnswer(const QString& amfUrl)
{
    if (!_data)
        return;
    const auto errors = _data->answerStatus();
    if (errors.empty())
        return sendForceAnswer(amfUrl);
    auto list = Value::list();
    for (const auto error : errors)
        list.append(static_cast<int>(error));
    dispatchEvent(make<Told>(Told::DID_ERROR_ANSWER_DATA, list));
}

void FormEnqueteModel::sendForceAnswer(const QString& amfUrl)
{
    if (!_data)
        return;
    // Told before submitAnswer(), which may let go of the questionnaire; listeners can still read
    // it now.
    dispatchEvent(make<Told>(Told::WILL_SUBMIT_DATA));
    submitAnswer(amfUrl);
}

void FormEnqueteModel::submit(const QString& amfUrl, const QString& publicKey, const Value& reply, bool isRehearsal)
{
    // There is no call before initialize() and after destroy(); then nothing is sent.
    if (_call)
        _call->doAMF(amfUrl, publicKey, reply, isRehearsal, _enqueteType);
}

}  // namespace aulivo
