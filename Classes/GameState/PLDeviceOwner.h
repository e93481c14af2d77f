// Whose friends, letters, habits and offers this device keeps beside the saved game. The server, a login or a recovery may put another
// account in the player's place: it begins without what the former one left here. New installations and updates forget nothing. What
// tells of payments, films and offer walls stays, whoever plays: forgotten, it would pay twice or never.
#pragma once

class PLDeviceOwner {
public:
    static constexpr const char* OWNER = "device_owner";      // a stored setting: the player's id
    // With each game of the player's own that was loaded, before anything asks for friends, letters, offers or the day's spin.
    static void follow();
};
