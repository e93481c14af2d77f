// The pictures of friends.
#pragma once

#include "WTObject.h"

#include <string>

class PLProfileImageDelegate;
class Texture;

class PLProfileImageManager : public WTObject {
public:
    static PLProfileImageManager* getSharedInstance(bool create);
    void onSocialProffileImageDownload(const std::string& path, int tag, const std::string& id);
    void removeAllDelegates();
    // The delegate is borrowed until its tag is reset; `info` comes back with the picture.
    int setDelegateAndGetTag(PLProfileImageDelegate* delegate, const std::string& info);
    void resetDelegateForTag(int tag);
    Texture* getTextureForId(const std::string& id, int tag);         // null: not there yet
};
