// The envelope of a server's answer: whether the call worked, a code, the server's time, and the payload.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>
#include <string_view>

class WTArray;
class WTMap;

class VGResponse : public WTObject {
public:
    explicit VGResponse(std::string_view body);
    VGResponse(std::uint16_t code, std::string message);
    ~VGResponse() override;
    void updateResponse(std::string_view body);
    bool getStatus() const { return status_; }
    int getStatusCode() const { return code_; }
    const std::string& getResponseMessage() const { return message_; }
    double getTime() const { return time_; }                   // 0 when the server sent none that can be
    // Borrowed; null when there is none, or another kind than the getter's.
    WTMap* getResponseMap() const;
    WTArray* getResponseArray() const;
    // What to tell the player about the code.
    std::string getLocalizedMessage() const;

private:
    bool status_ = false;
    std::uint16_t code_ = 0;
    std::string message_;
    double time_ = 0;
    Ref<WTObject> payload_;
};
