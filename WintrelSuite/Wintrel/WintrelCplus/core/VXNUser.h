// The logged-in user, as the login module reports and keeps it.
#pragma once

#include "WTObject.h"

#include <string>

using kSLLoginType = int;                                // the login module's own numbers
// A plain enum turns into an int by itself, but an int needs a cast to come back, as when a number
// read from JSON goes to setGender. A new user starts with kSLGender_None.
enum kSLGender { kSLGender_None = 0, kSLGender_First = 1, kSLGender_Second = 2 };

// A plain record: the setters store what they are given, without checks and without telling
// anyone. VXNSocialWrapper keeps one object for every login, so a member that a later login does
// not set still has its earlier value. The text getters return references into the object, so take
// a copy where the old text must outlive the next setter.
class VXNUser : public WTObject {
public:
    const std::string& getUserKey() const { return userKey_; }
    void setUserKey(const std::string& key) { userKey_ = key; }
    const std::string& getUserName() const { return userName_; }
    void setUserName(const std::string& name) { userName_ = name; }
    kSLLoginType getLoginType() const { return loginType_; }
    void setLoginType(kSLLoginType type) { loginType_ = type; }
    int getUserType() const { return userType_; }
    void setUserType(int type) { userType_ = type; }
    kSLGender getGender() const { return gender_; }
    void setGender(kSLGender gender) { gender_ = gender; }
    const std::string& getUserEmail() const { return userEmail_; }
    void setUserEmail(const std::string& email) { userEmail_ = email; }
    const std::string& getFacebookId() const { return facebookId_; }
    void setFacebookId(const std::string& id) { facebookId_ = id; }
    const std::string& getFacebookName() const { return facebookName_; }
    void setFacebookName(const std::string& name) { facebookName_ = name; }
    const std::string& getInviteCode() const { return inviteCode_; }
    void setInviteCode(const std::string& code) { inviteCode_ = code; }
    const std::string& getJoiningDate() const { return joiningDate_; }
    void setJoiningDate(const std::string& date) { joiningDate_ = date; }
    const std::string& getAmazonId() const { return amazonId_; }
    void setAmazonId(const std::string& id) { amazonId_ = id; }
    const std::string& getAmazonName() const { return amazonName_; }
    void setAmazonName(const std::string& name) { amazonName_ = name; }

private:
    // Empty until set, so a text that was never reported looks the same as one reported empty.
    std::string userKey_, userName_, userEmail_, facebookId_, facebookName_, inviteCode_, joiningDate_, amazonId_, amazonName_;
    // 0 is also what a user has whose type was never set.
    kSLLoginType loginType_ = 0;
    int userType_ = 0;
    kSLGender gender_ = kSLGender_None;
};
