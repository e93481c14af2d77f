// The Java side's Apsalar kit.
#pragma once

#include <string>

class ApsalarX {
public:
    static void apsalarStartSession(const std::string& key, const std::string& name);
    static void apsalarRestartSession(const std::string& key, const std::string& name);      // the kit still knows both
    static void apsalarEvent(const std::string& name);
    static void apsalarEventWithArgs(const std::string& name, const std::string& json);
    static void apsalarEventWithArg(const std::string& name, const std::string& key, const std::string& value);
    // One purchase, in the kit's own order.
    static void apsalarIAPEventWithArg(const std::string& one, const std::string& two, const std::string& three, const std::string& four,
                                       const std::string& five, const std::string& six, int quantity, float price, float revenue);
};
