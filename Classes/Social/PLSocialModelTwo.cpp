/*
 * Fills a model either from a database row, which then joins the list being fetched, or from a
 * server's map, which sets fewer fields and adds it to nothing.
 */
#include "PLSocialModelTwo.h"

#include "PLUtil.h"
#include "WTArray.h"
#include "WTMap.h"

void PLSocialModelTwo::populate(WTSqliteDbManager*, sqlite3_stmt* row, WTSqliteStatus&, void* list, void*) {
    // Takes over the reference from the model's creation, so that after the return the list is
    // what keeps it.
    const Ref<PLSocialModelTwo> self = Ref<PLSocialModelTwo>::adopt(this);
    userId_ = getStringVal(row, 0, "");
    userName_ = getStringVal(row, 1, "");
    facebookId_ = getStringVal(row, 2, "");
    level_ = getIntVal(row, 3, 0);
    relation_ = static_cast<kSocialRelationType>(getIntVal(row, 4, 0));
    socialId_ = getInt64(row, 5, 0);
    updated_ = getInt64(row, 6, 0);
    needy_ = getIntVal(row, 7, 0) != 0;
    treeHelp_ = getIntVal(row, 8, 0);
    trainHelp_ = getIntVal(row, 9, 0);
    static_cast<WTArray*>(list)->addValue(self);
}

void PLSocialModelTwo::populate(const WTMap* helper) {
    userId_ = WTMap::getStringValueForKey(helper, "cid", "");
    userName_ = WTMap::getStringValueForKey(helper, "user_name", "");
    facebookId_ = WTMap::getStringValueForKey(helper, "facebook_id", "");
    level_ = WTMap::getIntValueForKey(helper, "level", 0);
    // Helpers thus pass for friends by invitation, and isFriend needs no query for them.
    relation_ = kRelationInviter;
}

std::string PLSocialModelTwo::getPictureName() const {
    // Relation 0 is also the default, so the id has to confirm the bot.
    return getIsBot() && PLUtil::isBotUser(userId_) ? "bot" + userId_ + ".png" : "userDefaultDP.png";
}
