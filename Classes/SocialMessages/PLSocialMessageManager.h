// Short messages between players who know each other: fetches new ones from the server again and again, keeps them in the
// game's database, counts what is unread, and sends. One request runs at a time: a fetch waits for a message that is on its
// way. The senders are those of PLSocialManagerTwo.
#pragma once

#include "PLSocialMessageModel.h"
#include "VGRequestHandlerDelegate.h"
#include "WTArray.h"

#include <cstdint>
#include <map>
#include <string>

class PLSocialMessagesManagerDelegate;
class VGRequestHandler;
class WTMap;
class WTSqliteDbManager;

class PLSocialMessageManager : public WTObject, public VGRequestHandlerDelegate {
public:
    static PLSocialMessageManager* getSharedInstance(bool create);
    static void releaseShared();
    static std::string getSocialMsgTsConstantName() { return "social_msg_ts"; }
    // For another player on this device, while there is no manager. He may have been here before.
    static bool startFor(const std::string& playerId);
    PLSocialMessageManager();
    ~PLSocialMessageManager() override;

    // Receiving
    void requestServerForMessages();                  // from now on again and again
    void getMessagesFromServer();
    void scheduleSocialMessagingServerCall(float) { getMessagesFromServer(); }
    void unscheduleSelector();
    void populateSocialMessagesTable(const WTArray* messages);
    void deleteOldMsg();

    // Counts, of all or of one sender
    void loadUnreadMsgCount();
    int getUnreadMessageCount() const;
    int getUnReadMessageCount(const std::string& senderId) const;
    int getTotalMessagesAgainstUserId(const std::string& senderId) const;

    // What the player does with a message; false when it could not be stored
    WTArray* getSocialMessageModelsR(const std::string& senderId);    // of PLSocialMessageModel, unread first; the caller owns it
    bool handleSocialMessageReading(std::int64_t id, const std::string& senderId);
    bool handleSocialMessageReplying(std::int64_t id, kMessageType answer);
    bool handleSocialMessageDeletion(const PLSocialMessageModel* message);

    // Sending. The first tells the player when he has to wait.
    bool canSendMsgToUser(const std::string& userId, const std::string& userName);
    bool handleSocialMessageSending(
        const std::string& receiverId, const std::string& text, PLSocialMessagesManagerDelegate* delegate, kMessageType type, WTMap* info);
    void forgetDelegate(const PLSocialMessagesManagerDelegate* delegate);

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    struct Count { int all = 0, unread = 0; };
    bool inserMessage(WTSqliteDbManager* connection, const WTMap* message);
    void limitMarks();
    void postMessageToServer(WTMap* message);
    void dropRequest();
    void sendingEnded(bool success);
    void sent(bool success);
    std::map<std::string, Count> counts_;             // by sender
    std::int64_t fetchedUntil_ = 0, newest_ = 0;      // for the next fetch; what is later is unread
    std::int64_t askedSince_ = 0;
    Ref<VGRequestHandler> request_;
    bool fetchWaits_ = false;                         // for the message that is on its way
    PLSocialMessagesManagerDelegate* delegate_ = nullptr;             // borrowed, of the sending that runs
};
