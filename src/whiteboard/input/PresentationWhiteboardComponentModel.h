#pragma once

#include "data/ComponentModel.h"
#include "runtime/time/Timer.h"
#include "whiteboard/input/PresentationWhiteboardComponentModelEvent.h"

namespace aulivo {

class LiveWhiteboardUploadManager;
class LiveWhiteboardUploadManagerEvent;
class PageData;
class PresentationSlideManager;
class PresentationWhiteboardViewPort;
class PresentationWhiteboardViewPortEvent;
class PreuploadDocumentData;
class RemoteEvent;
class WhiteboardStatusManager;

/// What hosts and speakers do to the seminar's board. The server tells everybody, and the boards follow it. Nothing is
/// sent for those who may not, nor while the user turns the pages just here. So far speakers have buttons for
/// `requestChangePage`, and readers of documents for `requestChangeScale`; the rest waits for its own.
class PresentationWhiteboardComponentModel final : public ComponentModel {
public:
    void destroy() override;  ///< ends the WhiteboardStatusManager and the PresentationSlideManager, too

    /// Lies over the board and takes what is drawn there.
    [[nodiscard]] const std::shared_ptr<PresentationWhiteboardViewPort>& presentationViewPort() const
    {
        return _presentationViewPort;
    }
    [[nodiscard]] const QString& currentComment() const { return _currentComment; }  ///< of the page shown

    // Hosts and speakers
    void requestChangePage(int pageIndex);  ///< out of sync: just here
    void requestAddNewPage();
    void requestUndo(int pageIndex);
    /// Percent, and percent above 100. With `isSeekEnd` the zoom is over, and others learn what part is seen.
    void requestChangeScale(double scale, double zeroBaseScale, bool isSeekEnd = false);
    void requestPlayFromStepAnimation();  ///< a slide's next step
    void requestPauseAtEntAnimation();    ///< back to the end of the one before

    // Hosts only
    void requestDeletePage(int deleteIndex) { requestDeletePages({deleteIndex}); }
    void requestDeletePages(const std::vector<int>& deleteIndexes);
    void requestDeleteAllPages();
    void requestClearPage(int pageIndex);
    void requestUploadDocument(const PreuploadDocumentData& document);  ///< puts its pages behind the others
    [[nodiscard]] static std::vector<std::shared_ptr<PreuploadDocumentData>> preuploadDocuments();

protected:
    void initialize() override;

private:
    enum class May { HostsOnly, SpeakersToo };
    void callMulticastData(May who, const QString& methodeName, const Value& arg) const;
    [[nodiscard]] Value envelope(const QString& methodeName, const Value& arg) const;
    void showPageHere(int pageIndex);
    void setCurrentComment(const QString& comment);

    // The layer shows the part of the page that the board shows
    void reset();
    void adjustTo(const std::shared_ptr<PageData>& page);

    void onRequest(PresentationWhiteboardViewPortEvent& request);
    void onConverted(LiveWhiteboardUploadManagerEvent& event);
    void onSlidePosition();
    void onSlideStep();
    void sendSlidePosition();

    // What the server tells
    void onEmptyPage();
    void onDeletePages(RemoteEvent& event);
    void onChangePage(RemoteEvent& event);
    void onAllPages(RemoteEvent& event);
    void onCurrentPage(RemoteEvent& event);
    void onScale(RemoteEvent& event);
    void onDrag(RemoteEvent& event);

    std::shared_ptr<WhiteboardStatusManager> _statusManager;
    std::shared_ptr<PresentationSlideManager> _slideManager;
    std::shared_ptr<LiveWhiteboardUploadManager> _uploadManager;
    std::shared_ptr<PresentationWhiteboardViewPort> _presentationViewPort;
    QString _currentComment;
    std::shared_ptr<Timer> _invalidSlideStatusTimer = make<Timer>(40, 1);
};

}  // namespace aulivo
