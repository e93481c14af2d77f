// The game with a store that takes the player's money: it lists what was paid for until the game says that it is done.
#pragma once

#include "loading/SeamsWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLInAppOverlay.h"
#include "PLInAppOverlayDelegate.h"
#include "PLInventoryManager.h"
#include "PLUserState.h"
#include "WTInAppCTransaction.h"
#include "WTInAppCWrapper.h"

// Plays the store for the purchase tests, one step at a time. A purchase in the game only sets
// asked; pay() turns that product into an entry of paid, and consume() hands the entries to the
// game, which has the list emptied through removeBuyPending. So a test must buy before it pays.
// These fields belong to the fixture and outlast a killed game, which lets the next start find a
// purchase still listed. The delegate notes which callbacks a buyer gets, and in what order.
struct Buyer : PLInAppOverlayDelegate {
    std::vector<std::string> heard;
    void inAppFailedForIdentifier() override { heard.push_back("failed"); }
    void inAppPurchaseSuccessForIdentifier() override { heard.push_back("paid"); }
    void inAppSuccessForIdentifierBeforeForcePost() override { heard.push_back("given"); }
    void inAppSuccessForIdentifier() override { heard.push_back("saved"); }
};

class PurchaseWorld : public SeamsWorld {
protected:
    static constexpr const char* STORE = "com/orv/wintrel/modules/InAppHelper";

    PurchaseWorld() : SeamsWorld("level5") {
        WTFileUtil::writeStringToFile(
            Files::read(source() + "/build/deployment/gameConfigWithOffers.json").value_or(""), document("gameConfig.json"));
        Java::standIn(STORE, "buyProduct", [this](const Java::Arguments& a) {
            asked = std::get<std::string>(a.at(0));
            return Java::Value();
        });
        // Empties the whole list, whichever purchase was finished. An entry that is still there
        // shows that the game has not called this since the payment.
        Java::standIn(STORE, "removeBuyPending", [this](const Java::Arguments&) {
            paid.clear();
            return Java::Value();
        });
        // Posted, so that the answer comes after the asking call has returned and not in the
        // middle of it.
        Java::standIn(STORE, "consumePendingItems", [this](const Java::Arguments&) {
            MainThread::post([this] { consume(); });
            return Java::Value();
        });
    }

    ~PurchaseWorld() override { end(); }

    // The player's money is taken.
    void pay() {
        ++orders;
        paid.push_back(
            R"({"amount":"1","currency":"30","currencyType":"","orderId":"order)" + std::to_string(orders) +
            R"(","requestId":"r","productId":")" + asked + R"(","transactionId":"t)" + std::to_string(orders) +
            R"(","exceptionTrace":"","paymentGateway":"g","transactionTimeStamp":"1","awardCurrencyType":"","displaySuccessMsg":"","security":""})");
    }
    void consume() {
        // Goes through a copy, because the game may call removeBuyPending during the loop and that
        // clears paid.
        for (const std::string& transaction : std::vector(paid))
            WTInAppCWrapper::sharedInstance()->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(transaction));
    }
    static PLInAppOverlay* overlay() { return PLInAppOverlay::sharedInstance(true); }

    // Until the disk has answered for everything.
    static void settleStore() {
        // Flushing and running the game take turns, so a save begun in one round is flushed in the
        // next.
        for (int round = 0; round < 3; ++round) {
            PLSaveFile::shared().flush();
            pass(0.2f);
        }
    }

    void killAll() {
        kill(true);
        pass(3);
        settleStore();
    }

    static std::string gameFile() { return document("SampleGameState.json"); }
    // No room for this file: it stays as it is.
    static void refuse(const std::string& file) { std::filesystem::create_directory(file + ".new"); }
    // Does no harm if nothing was refused: remove() then just returns false.
    static void accept(const std::string& file) { std::filesystem::remove(file + ".new"); }

    // What both files hold at this moment is all that is left.
    void killNow() {
        const std::string settingsFile = WTUserDefaults::getPersistedPath();
        // Both files are read before end() and written back after it, so that whatever the ending
        // game saves is undone.
        const std::string settings = Files::read(settingsFile).value_or(""), game = Files::read(gameFile()).value_or("");
        for (const std::string& file : {settingsFile, gameFile()}) accept(file);
        end();
        WTFileUtil::writeStringToFile(game, gameFile());
        WTFileUtil::writeStringToFile(settings, settingsFile);
        start();
        pass(3);
        settleStore();
    }

    // Counts what the purchases can change. Sales become 0 or 1, so a status that moves on from 1
    // to 2 makes no difference. The level offer is the other way round: its mark is 0 once sold,
    // and a missing one counts as 1, not sold.
    Books books() const override {
        Books owned{{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"factor", player()->getMulitplicatinFactor()},
                    {"spins", state()->getUserStats()->getPaidSpins()}, {"double spin", player()->getShowDoubleBonus()},
                    {"decorations", state()->getInventoryManager()->getInventoryCountForItem("1_1_4")}};
        for (const char* key : {"3_5_1", "3_5_3", "3_5_5"})
            owned[key] = PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key);
        for (const char* offer : {"starter_pack_status", "offer_pack_status", "multiplier_pack_status", "kv_discount_offer_status"})
            owned[offer] = WTUserDefaults::sharedInstance()->getIntForKey(offer, 0) > 0;          // sold once
        owned["level_offer"] = WTUserDefaults::sharedInstance()->getIntForKey("level_offer_10", 1) == 0;
        return owned;
    }

    std::string asked;
    std::vector<std::string> paid;
    int orders = 0;
};
