#pragma once

#include "business/questionnaires/FormEnqueteData.h"
#include "business/questionnaires/FormEnqueteModelEvent.h"
#include "core/gateway/AMFSubmitResearchReplyAction.h"
#include "data/ComponentModel.h"

namespace aulivo {

/// Holds a questionnaire while it is being answered, and sends the answers. It lets go of the questionnaire as soon as
/// it is under way; the outcome follows.
class FormEnqueteModel : public ComponentModel {
public:
    using Type = AMFSubmitResearchReplyAction::EnqueteType;
    static constexpr int noId = -1;

    explicit FormEnqueteModel(Type enqueteType) : _enqueteType(enqueteType) {}

    void initData();
    void setFormEnqueteData(const std::shared_ptr<FormEnqueteData>& data, int id);
    [[nodiscard]] bool setFormEnqueteDataByXml(const QString& xml, int id);  ///< false: it is no questionnaire

    [[nodiscard]] const std::shared_ptr<FormEnqueteData>& currentData() const { return _data; }  ///< or none
    [[nodiscard]] int currentId() const { return _id; }
    [[nodiscard]] bool isReceiving() const { return _id != noId; }
    [[nodiscard]] virtual bool countsAnswers() const { return true; }  ///< false: they are never sent

    void sendAnswer(const QString& amfUrl);       ///< unless something is wrong with the answers
    void sendForceAnswer(const QString& amfUrl);  ///< as they are

    void destroy() override;

protected:
    void initialize() override;

    virtual void submitAnswer(const QString& amfUrl) = 0;
    void submit(const QString& amfUrl, const QString& publicKey, const Value& reply, bool isRehearsal);

private:
    Type _enqueteType;
    std::shared_ptr<FormEnqueteData> _data;
    int _id = noId;
    std::shared_ptr<AMFSubmitResearchReplyAction> _call;
};

}  // namespace aulivo
