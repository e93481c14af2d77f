// Registration for messages pushed to the device, and those messages. The delegate hears on the main thread.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

class WTPushNotificationWrapperDelegate {
public:
    virtual ~WTPushNotificationWrapperDelegate();
    virtual void didRegisterForRemoteNotification(const std::string& token) = 0;
    virtual void didFailToRegisterForRemoteNotification(int code) = 0;
    virtual void didReceiveNotification(WTMap* notification) = 0;   // borrowed; null when it was no JSON object
};

class WTPushNotificationWrapper : public WTObject {
public:
    static WTPushNotificationWrapper* sharedInstance();

    void setDelegate(WTPushNotificationWrapperDelegate* delegate) { delegate_ = delegate; }
    std::string getToken();                              // "" while the device has none

    void applicationDidRegisterForRemoteNotification(const std::string& token);
    void applicationDidFailedToRegisterRemoteNotification(int code);
    void applicationDidReceiveNotification(const std::string& json);

private:
    friend WTPushNotificationWrapperDelegate;
    WTPushNotificationWrapperDelegate* delegate_ = nullptr;
};
