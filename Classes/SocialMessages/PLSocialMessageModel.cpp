/*
 * Turns one row of the message query into a record and hands it to the caller's list.
 */
#include "PLSocialMessageModel.h"

#include "WTArray.h"

void PLSocialMessageModel::populate(WTSqliteDbManager*, sqlite3_stmt* row, WTSqliteStatus&, void* list, void*) {
    // Takes over the object's first reference, so that the list alone keeps the record afterwards.
    const Ref<PLSocialMessageModel> self = Ref<PLSocialMessageModel>::adopt(this);
    id_ = getInt64(row, 0, 0);
    senderId_ = getStringVal(row, 1, "");
    receiverId_ = getStringVal(row, 2, "");
    text_ = getStringVal(row, 3, "");
    read_ = getIntVal(row, 4, 0) != 0;
    time_ = getInt64(row, 5, 0);
    itemKey_ = getStringVal(row, 6, "");
    type_ = static_cast<kMessageType>(getIntVal(row, 7, 0));
    answered_ = getIntVal(row, 8, 0) != 0;
    static_cast<WTArray*>(list)->addValue(self);
}
