// One request on its way: hands it to the Java side and brings the answer to the delegate. Answers find
// their handler by number in a table that holds it from start() to the answer or to invalidate(), so one
// that comes later reaches nobody. A request that Java never answers fails by itself.
#pragma once

#include "WTNetworkHandlerDelegate.h"
#include "WTObject.h"
#include "WTRequest.h"
#include "engine/Object.h"

class WTNetworkHandler : public WTObject {
public:
    // The caller owns the handler; null without a delegate or a request. A WTDownloaderProgressDelegate hears
    // of the progress too.
    [[nodiscard]] static WTNetworkHandler* getNewInstance(WTNetworkHandlerDelegate* delegate, WTRequest* request);

    // Once. The delegate gets exactly one success or failure, later.
    void start();
    // Cancels the request and forgets the delegate, which must not go away before.
    void invalidate();

    int getId() const { return id_; }
    int getIndex() const { return index_; }              // its place in a multi-downloader's list
    void setIndex(int index) { index_ = index; }
    WTRequest* getRequest() const { return request_; }
    void setRequest(WTRequest* request) { request_ = request; }
    const char* getResponseData() const { return data_.empty() ? nullptr : data_.c_str(); }
    kWTResponseStatusCode getStatusCode() const { return status_; }

    static Ref<WTNetworkHandler> getNetworkHandlerFromMap(int id);
    static void removeNetworkHandlerFromMap(int id);

    // What the Java side reports, from any thread; each hops to the main thread before it looks for the handler.
    static void postFetchSuccess(int id, std::string body, std::string digest);
    static void postDownloadSuccess(int id);
    static void postFailure(int id, int code);
    static void postProgress(int id, std::int64_t first, std::int64_t second, int percent);

private:
    WTNetworkHandler(WTNetworkHandlerDelegate* delegate, WTRequest* request);
    std::string refusal() const;
    void setDeadline();
    void timeOut();
    void dropInJava() const;
    void leaveTable();
    WTNetworkHandlerDelegate* takeDelegate();
    void webResponseSucess(std::string data, const std::string* digest);
    void webResponseFailure(int code);
    void webResponseProgress(std::int64_t first, std::int64_t second, int percent);

    int id_, index_ = 0;
    Ref<WTRequest> request_;
    Ref<WTResponse> response_;
    WTNetworkHandlerDelegate* delegate_;
    std::string data_;
    kWTResponseStatusCode status_ = kWTResponseStatusCode_NotInitialized;
    bool started_ = false;
};
