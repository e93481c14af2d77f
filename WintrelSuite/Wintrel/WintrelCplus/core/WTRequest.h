// Describes one request that the Java side carries out: where to, with what, how long to wait. The two kinds
// are WTRequestFetcher (the reply comes back in memory) and WTRequestDownloader (the reply becomes a file).
#pragma once

#include "WTObject.h"
#include "engine/Object.h"

#include <string>

class WTMap;

enum kWTRequestType { kWTRequestType_Fetch = 1, kWTRequestType_Download = 2 };

class WTRequest : public WTObject {
public:
    enum ParameterKind { Map = 1, Body = 2 };            // as the Java side numbers them

    ~WTRequest() override;

    static bool validate(const std::string& url) { return !url.empty(); }
    // What the Java side takes: "name=value" in key order, joined by "&", nothing escaped.
    static std::string getStringForMap(const WTMap* map);

    kWTRequestType getType() const { return type_; }
    ParameterKind getParameterKind() const { return parameterKind_; }
    int getTag() const { return tag_; }                  // the client's own
    const std::string& getURL() const { return url_; }
    void setURL(const std::string& url) { url_ = url; }
    void* getCustomObj() const { return customObject_; } // the client's own, not owned
    void setCustomObj(void* object) { customObject_ = object; }
    WTMap* getParameters() const;
    const std::string& getBody() const { return body_; }
    WTMap* getCustomHeaders() const;
    void setCustomHeaders(WTMap* headers);
    int getTimeoutRequest() const { return requestTimeout_; }
    void setTimeoutRequest(int seconds) { requestTimeout_ = seconds; }
    int getTimeoutConnection() const { return connectionTimeout_; }
    void setTimeoutConnection(int seconds) { connectionTimeout_ = seconds; }
    // Whether its answer counts while the game is off the screen too; others wait for the player.
    bool isAnsweredInPause() const { return answeredInPause_; }
    void setAnsweredInPause(bool answered) { answeredInPause_ = answered; }

protected:
    WTRequest(kWTRequestType type, const std::string& url, int tag, WTMap* parameters);
    WTRequest(kWTRequestType type, const std::string& url, int tag, const std::string& body);

private:
    kWTRequestType type_;
    ParameterKind parameterKind_;
    int tag_;
    std::string url_;
    void* customObject_ = nullptr;
    Ref<WTMap> parameters_, headers_;
    std::string body_;
    int requestTimeout_ = 30, connectionTimeout_ = 30;   // seconds
    bool answeredInPause_ = false;
};
