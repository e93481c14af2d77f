// What other players advertise, fetched from the server for the newspaper, and the sign over the mailbox that holds it.
// A newspaper that waits for the news is told with the next frame.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTArray.h"

#include <cstdint>

class PLNewsModel;
class PLNewsPaperLayer;
class VGRequestHandler;

class PLMailBoxManager : public WTObject, public VGRequestHandlerDelegate {
public:
    static constexpr int FETCHED = 1, NOT_FETCHED = 2;
    PLMailBoxManager();
    ~PLMailBoxManager() override;

    // The newspaper that was opened last gets the answer, also that of a fetch which runs already.
    void getNewsPaperFromServer(PLNewsPaperLayer* newspaper, bool isRetry);
    void getNewsPaperFromServer() { getNewsPaperFromServer(nullptr, false); }
    void setNewsPaperLayerRef(PLNewsPaperLayer* newspaper);
    int getIsServerSuccess() const { return state_; }                  // FETCHED or NOT_FETCHED: how the last fetch ended
    std::int64_t getlastGetNewspaperTime() const { return fetchedAt_; }

    WTArray* getNewsArray() const { return news_->count() > 0 ? news_.get() : nullptr; }
    PLNewsModel* getNewsAtIndex(int index) const;
    int getTotalNewsCount() const { return static_cast<int>(news_->count()); }

    void showBlinkingSprite();
    void hideBlinkingSprite();

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void send();
    void dropRequest();
    void tellNewspaper();
    Ref<WTArray> news_ = makeRef<WTArray>();
    Ref<PLNewsPaperLayer> newspaper_;                 // while it waits
    Ref<VGRequestHandler> request_;
    std::int64_t fetchedAt_ = 0;
    int failures_ = 0, state_ = NOT_FETCHED;
};
