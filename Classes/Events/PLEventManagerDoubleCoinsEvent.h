// The event that pays more for certain crops, truck orders or visitors. The features ask by forCrop() and its like, and
// report each action that is paid by payAction().
#pragma once

#include "PLEventManagerShownOnMap.h"

#include <string>

class PLEventConfigDoubleCoinsEvent;

class PLEventManagerDoubleCoinsEvent : public PLEventManagerShownOnMap {
public:
    // The running event, if it is about this part of the game.
    static PLEventManagerDoubleCoinsEvent* payingFor(kPLDoubleCoinsEventSubtype part);
    // The same, if it pays for harvests and for this crop.
    static PLEventManagerDoubleCoinsEvent* forCrop(const std::string& cropKey);
    static PLEventManagerDoubleCoinsEvent* forTruckOrders();           // the same, if it pays for orders
    static PLEventManagerDoubleCoinsEvent* forVisitors();              // .. or more to those who sell to visitors

    // The coins of an order or a visitor as the player sees them: only the newer edition shows what an event adds.
    static int getShownCoins(int coins, const PLEventManagerDoubleCoinsEvent* event);

    void playIntro() override;
    int getIncrementFactor() const;                   // by which it multiplies the coins
    int getNPCTimeReducingFactor() const;             // by which visitors come sooner
    bool isCropEventActiveWithMetaId(const std::string& key) const;
    // Counts an action and adds the points that it brings. Answers them, for the feature to show.
    int payAction(const std::string& reason);
    void incrementEventActionCount();
    int getEventPointsPerAction() const;
    std::string getEventCropDescription(const std::string& key) const;

private:
    const PLEventConfigDoubleCoinsEvent* rules() const;
};
