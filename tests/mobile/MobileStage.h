#pragma once

#include "support/waitFor.h"
#include "ui/QZMobileApplication.h"

namespace aulivo::testing {

/// The application object on a stage, with all its layers, as the client sets them up.
class MobileStage {
public:
    explicit MobileStage(double width = 800, double height = 600);
    ~MobileStage();
    MobileStage(const MobileStage&) = delete;
    MobileStage& operator=(const MobileStage&) = delete;

    void click(const Node& node) const;  ///< in its middle
    void letSlidesEnd() { letPass(1000); }

    std::shared_ptr<Stage> stage;
    std::shared_ptr<QZMobileApplication> app;
};

/// A screen that writes what it is told into a list.
class ToldScreen final : public QZScreen {
public:
    ToldScreen(QString name, QStringList& told) : _name(std::move(name)), _told(told) {}

    void willStackPush() override { note("willPush"); }
    void didStackPush() override { note("didPush"); }
    void willStackPop() override { note("willPop"); }
    void didStackPop() override { note("didPop"); }
    void stackPause() override { note("pause"); }
    void stackResume() override { note("resume"); }
    void willModal() override { note("willModal"); }
    void didModal() override { note("didModal"); }
    void willCloseModal() override { note("willClose"); }
    void didCloseModal() override { note("didClose"); }
    void stackedAsPopup() override { note("covered"); }
    void reShowAsPopup() override { note("back"); }

private:
    void note(const char* what) { _told.append(_name + QString::fromLatin1(what)); }

    QString _name;
    QStringList& _told;
};

}  // namespace aulivo::testing
