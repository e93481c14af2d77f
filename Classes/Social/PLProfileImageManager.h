// The pictures of friends by their id in the social network. Each is fetched once, through VXNSocialWrapper, and kept; who
// waits for one gets it when it comes.
#pragma once

#include "VXNSocialWrapperDelegate.h"
#include "WTObject.h"

#include <map>
#include <string>
#include <vector>

class PLProfileImageDelegate;
class Texture;

class PLProfileImageManager : public WTObject, public VXNSocialWrapperDelegate {
public:
    static PLProfileImageManager* getSharedInstance(bool create);
    static void releaseShared();
    PLProfileImageManager();
    ~PLProfileImageManager() override;

    // `info` comes back with the picture, once.
    int setDelegateAndGetTag(PLProfileImageDelegate* delegate, const std::string& info);
    void resetDelegateForTag(int tag);
    void removeAllDelegates();
    Texture* getTextureForId(const std::string& id, int tag);         // null: not there yet

    void onSocialProffileImageDownload(const std::string& path, int tag, const std::string& id) override;
    void socialProcessStarted() override {}
    void socialProcessEnded() override {}

private:
    friend PLProfileImageDelegate;
    struct Registration {
        PLProfileImageDelegate* delegate;
        std::string info;
    };
    int lastTag_ = 0;
    std::map<int, Registration> registrations_;
    std::map<std::string, std::vector<int>> waiting_;                  // tags by the picture's id
    std::map<std::string, Ref<Texture>> pictures_;
};
