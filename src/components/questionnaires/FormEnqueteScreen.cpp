/*
 * Shows a questionnaire's form and follows its answers until their outcome is known. The form's
 * send event leads to send(), which veils the form and hands over to the model, whose events come
 * back to willSubmit() and then to didArrive() or didNotArrive(). willSubmit() keeps the data and
 * id that the outcome will refer to and starts a timer, whose end counts as a failure. Derived
 * classes decide what to remember of a submitted questionnaire and where goToNextScreen() leads.
 */
#include "components/questionnaires/FormEnqueteScreen.h"

#include "app/MainModelLocator.h"
#include "app/SpinnerVeil.h"
#include "app/Text.h"
#include "components/questionnaires/FormEnquetePanelComponent.h"
#include "components/questionnaires/FormEnquetePanelComponentEvent.h"
#include "runtime/display/Stage.h"
#include "ui/QZActionSheet.h"
#include "ui/QZMobileUtil.h"

namespace aulivo {

using Told = FormEnqueteModelEvent;
using Form = FormEnquetePanelComponentEvent;

namespace {

constexpr double longestWaitMs = 25'000;

}  // namespace

FormEnqueteScreen::FormEnqueteScreen(std::shared_ptr<FormEnqueteModel> model, const Options& options)
    : AulivoContent(options), _model(std::move(model))
{
}

void FormEnqueteScreen::createChildrens()
{
    AulivoContent::createChildrens();
    setTitle("FORM_ENQUETE_TITLE"_text);
    _model->addEventListener(Told::WILL_SUBMIT_DATA, {this, &FormEnqueteScreen::willSubmit});
    _model->addEventListener(Told::DID_COMPLETE_SUBMIT_DATA, {this, &FormEnqueteScreen::didArrive});
    _model->addEventListener(Told::DID_ERROR_SUBMIT_DATA, {this, &FormEnqueteScreen::didNotArrive});
    // Fires once, after 25,000 ms or 25 seconds, and takes the same path as an error told by the
    // model.
    _patience = make<Timer>(longestWaitMs, 1);
    _patience->addEventListener(Timer::timer, {this, &FormEnqueteScreen::didNotArrive});

    if (_model->currentData()) {
        _panel = make<FormEnquetePanelComponent>(_model->currentData());
        _panel->containment = Containment::Uncontained;
        _panel->addEventListener(Form::WILL_SEND_FORM_ENQUETE_REPLY, {this, &FormEnqueteScreen::send});
        addChild(_panel);
    }
    _veil = make<SpinnerVeil>(0.7);
    _veil->setVisible(false);
    addChild(_veil);
}

QString FormEnqueteScreen::gateway()
{
    return MainModelLocator::getInstance()->amfURL;
}

void FormEnqueteScreen::layout()
{
    AulivoContent::layout();
    // The veil is made last in createChildrens(), so without it the children aren't complete yet
    // and can't be placed.
    if (!_veil)
        return;
    const QPointF top = contentOriginalPosition();
    const double bottom = bodyBackground->y() + bodyBackground->height();
    if (_panel) {
        _panel->setPosition(top.x(), top.y());
        const double edge = QZMobileUtil::optimizeSize(2);  // the form scrolls above it
        // With the body ending at 600, the content starting at 50 and an edge of 2, the form is
        // 548 high.
        _panel->setSize(bodyBackground->width(), bottom - edge - top.y());
        _panel->layout();
    }
    _veil->setPosition(bodyBackground->x(), bodyBackground->y());
    _veil->setSize(bodyBackground->width(), bodyBackground->height());
}

void FormEnqueteScreen::destroy()
{
    const auto self = share(this);  // who hears of it may let go
    _patience->stop();
    _model->destroy();
    if (const auto sheet = std::exchange(_sheet, nullptr))
        sheet->withdraw();
    // Told before the base class takes the window apart, so listeners still meet it whole.
    dispatchEvent(make<Form>(Form::WILL_CLOSE_FORM_ENQUETE_WINDOW));
    AulivoContent::destroy();
}

// The answers on their way

void FormEnqueteScreen::send()
{
    if (stage())
        stage()->setFocus(nullptr);  // the text is covered from now on
    changeLodingClipVisible(true);
    _model->sendAnswer(gateway());
}

void FormEnqueteScreen::willSubmit()
{
    _submitted = _model->currentData();
    _submittedId = _model->currentId();
    _patience->restart();
}

void FormEnqueteScreen::didArrive()
{
    _patience->stop();
    changeLodingClipVisible(false);
    didSubmit(_submittedId);
    thank([this] { goToNextScreen(); });
}

void FormEnqueteScreen::thank(const std::function<void()>& next)
{
    _sheet = QZActionSheet::show("FORM_ENQUETE_SUBMIT_COMPLETE"_text, {}, {QZActionButtonInfo({}, next)});
}

void FormEnqueteScreen::didNotArrive()
{
    _patience->stop();
    changeLodingClipVisible(false);
    // A model that doesn't count answers treats a failure like a success: the id goes to
    // didSubmit() and the user moves on without a sheet.
    if (!_model->countsAnswers()) {  // but nobody is asked twice
        didSubmit(_submittedId);
        return goToNextScreen();
    }
    // Puts the kept data and id back before the sheet offers to send again, since send() starts
    // over from what the model holds.
    _model->setFormEnqueteData(_submitted, _submittedId);
    _sheet = QZActionSheet::show("FORM_ENQUETE_SUBMIT_ERROR"_text, {},
                                 {QZActionButtonInfo("FORM_ENQUETE_SEND_AGAIN"_text, [this] { send(); }),
                                  QZActionButtonInfo("FORM_ENQUETE_GO_ON"_text, [this] { goToNextScreen(); }, true)});
}

void FormEnqueteScreen::changeLodingClipVisible(bool visible)
{
    _veil->setVisible(visible);
    // There is no form if the model had no data when the children were made.
    if (_panel)
        _panel->setEnabled(!visible);
}

}  // namespace aulivo
