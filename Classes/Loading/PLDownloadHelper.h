// Fetches the updates feed and recovery files through the Java side, one at a time, and writes them to the
// documents folder. Each answer belongs to the request that has waited longest.
#pragma once

#include "WTObject.h"

#include <deque>
#include <string>

class PLDownloadHelperDelegate {
public:
    virtual ~PLDownloadHelperDelegate() = default;
    virtual void fileDownloadFail() = 0;
    virtual void fileDownloadSuccess() = 0;
};

class PLDownloadHelper : public WTObject {
public:
    static PLDownloadHelper* sharedPLDownloadHelper();
    static void releaseShared();

    // "" asks for the updates feed, anything else is a recovery code.
    void downloadFileFromURL(PLDownloadHelperDelegate* delegate, const std::string& code);
    // The answer to the running request; "" when it failed.
    void writeJsonToFile(const std::string& text);
    // A delegate that goes away before its answer.
    void forgetDelegate(const PLDownloadHelperDelegate* delegate);

    bool getIsInternetAvailable();
    void setIsInternetAvailable(bool available) { internetAvailable_ = available; }

    static std::string getUpdatesPath();
    static std::string getRecoveryPath();

private:
    struct Download {
        PLDownloadHelperDelegate* delegate;
        std::string code;
    };
    void dropUnanswered(const std::string& code);
    void startNext();
    std::deque<Download> downloads_;                  // the first one runs
    double begun_ = 0;                                // when it was asked for
    bool feedIsLate_ = false, internetAvailable_ = false;
};
