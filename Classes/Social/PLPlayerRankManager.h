// The leaderboards: four lists of players from the game server, kept while the game runs and fetched again when they are
// old. It puts the player's own row into them as he stands now, and tells the popup that asked to show them.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTObject.h"

#include <array>
#include <cstdint>

class PLEventLeaderBoardPopUp;
class PLLeaderBoardPopUp;
class PLPlayerRankModel;
class PLRanksPopUp;
class VGRequestHandler;
class WTArray;
class WTMap;

enum kGLeaderBoardTabType : int { kLeaderBoardFriends = 1, kLeaderBoardWorld = 2, kLeaderBoardEvent = 3, kLeaderBoardGlobalEvent = 4 };
enum kLeaderBoardPopUpType : int { kLeaderBoardOfTrain = 1, kLeaderBoardOfEvent = 2 };

class PLPlayerRankManager : public WTObject, public VGRequestHandlerDelegate {
public:
    PLPlayerRankManager();
    ~PLPlayerRankManager() override;

    // A popup asks for a board. It hears updateDataSourcesAndView() at once, or when the server has answered.
    void handleRankingRequest(PLLeaderBoardPopUp* popUp, kGLeaderBoardTabType tab, bool unused);
    void handleRankingRequest(PLEventLeaderBoardPopUp* popUp, kGLeaderBoardTabType tab, bool unused = false);
    // The popup that shows the boards is closed: answers on their way load nothing.
    void makeDelegateNull();
    void forget(const PLRanksPopUp* popUp);           // the same for one that went away by itself

    // PLPlayerRankModel by points; null before they were loaded. A load puts a new list in the old one's place.
    WTArray* getFriendsRankArray() const { return getRankArray(kLeaderBoardFriends); }
    WTArray* getWorldRankArray() const { return getRankArray(kLeaderBoardWorld); }
    WTArray* getEventRankArray() const { return getRankArray(kLeaderBoardEvent); }
    WTArray* getGlobalEventRankArray() const { return getRankArray(kLeaderBoardGlobalEvent); }
    WTArray* getRankArray(kGLeaderBoardTabType tab) const { return boards_[indexOf(tab)].ranks; }
    PLPlayerRankModel* getOwnRankMode() const { return own_; }                 // null before the first load
    PLPlayerRankModel* getToppperRankModel() const { return topper_; }         // null while nobody knows one
    bool isCurrentUserTopper() const;                 // whose farm is shown
    kGLeaderBoardTabType getSelectedTab() const { return selected_; }          // of both popups
    void setSelectedTab(kGLeaderBoardTabType tab) { selected_ = tab; }

    bool shouldCallToServer() const;
    void sendCalltoServer(kLeaderBoardPopUpType type);
    void loadArrayFromServerThroughVgRequest(
        kGLeaderBoardTabType tab, const WTArray* ranks, const WTMap* me, const WTMap* topper, kLeaderBoardPopUpType type);
    void updateRankList(kGLeaderBoardTabType tab);
    void sortRankArray(kGLeaderBoardTabType tab);
    PLPlayerRankModel* getRankModelFromOwnModelR(kGLeaderBoardTabType tab) const;

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    struct Board {
        Ref<WTArray> ranks;
        std::int64_t fetchedAt = 0;
        std::uint32_t lowestPoints = 0;               // of the last row when it was sorted last; 0: it never was
    };
    static std::size_t indexOf(kGLeaderBoardTabType tab);
    static std::int64_t getCurrentPoints(kGLeaderBoardTabType tab);
    PLRanksPopUp*& popUpOf(kLeaderBoardPopUpType type) { return popUps_[type == kLeaderBoardOfEvent ? 1 : 0]; }
    void ask(PLRanksPopUp* popUp, kLeaderBoardPopUpType type, kGLeaderBoardTabType tab);
    void endRequest();
    void makeOwnRecord();
    void takeOwnRecord(kGLeaderBoardTabType tab, const WTMap* me);
    void takeTopper(kGLeaderBoardTabType tab, const WTMap* topper);
    void addOwnRow(kGLeaderBoardTabType tab);

    std::array<Board, 4> boards_;
    bool ownRowListed_ = false;                       // in the board that was loaded last or brought up to date since
    Ref<PLPlayerRankModel> own_, topper_;
    kGLeaderBoardTabType selected_ = kLeaderBoardFriends;
    kLeaderBoardPopUpType type_ = kLeaderBoardOfTrain;
    Ref<VGRequestHandler> request_;                   // while it runs
    std::array<PLRanksPopUp*, 2> popUps_{};           // borrowed: they say when they go
};
