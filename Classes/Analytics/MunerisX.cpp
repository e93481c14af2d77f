#include "MunerisX.h"

#include "engine/Java.h"
#include "engine/NotBuiltYet.h"

MunerisX* MunerisX::sharedInstance() {
    static Ref<MunerisX> shared = makeRef<MunerisX>();
    return shared;
}
void MunerisX::setDelegate(MunerisWrapperDelegate*) { NOT_BUILT_YET(); }
void MunerisX::logEvent(const std::string&) { NOT_BUILT_YET(); }
void MunerisX::logEventWithParams(const std::string& name, const std::string& json) {
    Java::call("com/quillmoor/EventsHelper", "reportEventWithParams", name, json);
}
void MunerisX::buyProduct(const std::string&) { NOT_BUILT_YET(); }
void MunerisX::consumePendingItem() { NOT_BUILT_YET(); }
void MunerisX::removePending() { NOT_BUILT_YET(); }
void MunerisX::postMsgOnFacebookWallWithDelegate(MunerisWrapperDelegate*, const std::string&, const std::string&, const std::string&,
                                                 const std::string&) { NOT_BUILT_YET(); }
void MunerisX::getFacebookInstalledFriendsWithDelegate(MunerisWrapperDelegate*) { NOT_BUILT_YET(); }
void MunerisX::inviteFacebookFriendsWithDelegate(MunerisWrapperDelegate*) { NOT_BUILT_YET(); }
