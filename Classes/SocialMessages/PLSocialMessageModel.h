// One message that a player got from another, as the game's database has it.
#pragma once

#include "WTSqliteDbObject.h"

#include <string>

// Stored numbers; 0 in rows of older versions.
enum kMessageType : int { kMessageFreeText = 6, kMessageItemRequest = 7, kMessageAnswerOk = 8, kMessageAnswerSorry = 9 };

class PLSocialMessageModel : public WTSqliteDbObject {
public:
    // The player's messages, with the columns in the order in which populate reads them; a condition on the sender follows.
    static constexpr const char* RECEIVED =
        "SELECT msg_id, sender_id, receiver_id, msg_text, is_read, msg_time, item_id, message_type, is_reply FROM social_messages WHERE receiver_id = ? AND sender_id ";
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* list, void* more) override;

    std::int64_t getMsgId() const { return id_; }
    const std::string& getSenderId() const { return senderId_; }
    const std::string& getRecieverId() const { return receiverId_; }
    const std::string& getMessageStr() const { return text_; }
    const std::string& getItemId() const { return itemKey_; }         // the good that it is about; empty for none
    std::int64_t getMsgTime() const { return time_; }
    bool isRead() const { return read_; }
    kMessageType getMessageType() const { return type_; }
    bool getIsReply() const { return answered_; }     // the player has answered this request, and its type is the answer
    // These change the record only; PLSocialMessageManager stores it.
    void setReadTrue() { read_ = true; }
    void setMessageType(kMessageType type) { type_ = type; }
    void setIsReply(bool answered) { answered_ = answered; }

private:
    std::int64_t id_ = 0, time_ = 0;
    std::string senderId_, receiverId_, text_, itemKey_;
    kMessageType type_{};
    bool read_ = false, answered_ = false;
};
