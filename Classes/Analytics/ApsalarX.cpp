/*
 * Passes session, event and purchase reports straight to static methods of one Java helper,
 * keeping no state and returning nothing.
 */
#include "ApsalarX.h"

#include "engine/Java.h"

static constexpr const char* APSALAR_HELPER = "com/orv/analytics/ApsalarHelper";

void ApsalarX::apsalarStartSession(const std::string& key, const std::string& name) {
    Java::call(APSALAR_HELPER, "startSession", key, name);
}
// Neither argument goes over; the Java method is called without any.
void ApsalarX::apsalarRestartSession(const std::string&, const std::string&) { Java::call(APSALAR_HELPER, "restartSession"); }
void ApsalarX::apsalarEvent(const std::string& name) { Java::call(APSALAR_HELPER, "event", name); }
// The three event calls share the Java name "event" and differ only in having one, two or three
// strings.
void ApsalarX::apsalarEventWithArgs(const std::string& name, const std::string& json) { Java::call(APSALAR_HELPER, "event", name, json); }
void ApsalarX::apsalarEventWithArg(const std::string& name, const std::string& key, const std::string& value) {
    Java::call(APSALAR_HELPER, "event", name, key, value);
}
void ApsalarX::apsalarIAPEventWithArg(const std::string& one, const std::string& two, const std::string& three, const std::string& four,
                                      const std::string& five, const std::string& six, int quantity, float price, float revenue) {
    // Arguments go over by position, so two swapped strings would still compile and merely be
    // reported wrongly.
    Java::call(APSALAR_HELPER, "iAPEvent", one, two, three, four, five, six, quantity, price, revenue);
}
