// The pictures of friends.
#pragma once

#include "WTObject.h"

#include <string>

class PLProfileImageManager : public WTObject {
public:
    static PLProfileImageManager* getSharedInstance(bool create);
    void onSocialProffileImageDownload(const std::string& path, int tag, const std::string& id);
    void removeAllDelegates();
    void resetDelegateForTag(int tag);
};
