// The desktop app: makes the Java machine on its main thread and lets the Java side launch the game as the
// phone does. Options that begin with -D reach Java as test switches (-Dfarm.video=watched).
#include <jni.h>
#include <langinfo.h>

#include <clocale>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <vector>

namespace {

// Java settles with the locale, as it starts, which letters the names of folders may have. "C", or a locale that is not
// installed, leaves none with accents: another stands in meanwhile. The game reads the player's language from his own.
jint createMachine(JavaVM** machine, JNIEnv** java, JavaVMInitArgs* setup) {
    const char* given = std::getenv("LC_ALL");
    const std::string chosen = given ? given : "";
    const bool knowsAccents = std::setlocale(LC_ALL, "") && std::strcmp(nl_langinfo(CODESET), "UTF-8") == 0;
    if (!knowsAccents) setenv("LC_ALL", "C.UTF-8", 1);
    const jint result = JNI_CreateJavaVM(machine, reinterpret_cast<void**>(java), setup);
    if (!knowsAccents && given) setenv("LC_ALL", chosen.c_str(), 1);
    else if (!knowsAccents) unsetenv("LC_ALL");
    return result;
}

int launch(JNIEnv* java, const std::vector<const char*>& options) {
    const jclass desktop = java->FindClass("com/orv/wintrel/host/Desktop");
    const jclass text = java->FindClass("java/lang/String");
    if (!desktop || !text) return 1;
    const jmethodID start = java->GetStaticMethodID(desktop, "launch",
        "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;[Ljava/lang/String;)I");
    const jobjectArray list = java->NewObjectArray(static_cast<jsize>(options.size()), text, nullptr);
    if (!start || !list) return 1;
    for (std::size_t i = 0; i < options.size(); ++i)
        java->SetObjectArrayElement(list, static_cast<jsize>(i), java->NewStringUTF(options[i]));
    return java->CallStaticIntMethod(desktop, start, java->NewStringUTF(FARM_BUILD), java->NewStringUTF(FARM_ASSETS),
                                     java->NewStringUTF(FARM_DEPLOYMENT), list);
}

}

#if defined(__SANITIZE_ADDRESS__)
// The Java machine handles its own segmentation faults and never frees some of its memory.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "handle_segv=0:detect_leaks=0"; }
#endif

int main(int count, char** arguments) {
    // Threads that Java makes run game code too: give them room. New objects get little: they are the leavings of single
    // frames, and by default 100 MB of them pile up before the first are cleared away. Newer Java warns in the terminal of each
    // library that is loaded without leave.
    std::vector<std::string> settings = {"-Djava.class.path=" FARM_CLASSES, "-Xss16m", "-Xmn8m", "-Xshare:auto", "-XX:+UseSerialGC",
                                         "-XX:TieredStopAtLevel=1", "-Dfile.encoding=UTF-8", "--enable-native-access=ALL-UNNAMED",
                                         "-XX:ErrorFile=" FARM_BUILD "/crash-%p.log"};
    settings.emplace_back("-XX:-UsePerfData");         // figures for tools that watch Java, which leave a folder in /tmp
    std::vector<const char*> options;
    for (int i = 1; i < count; ++i) {
        if (std::strncmp(arguments[i], "-D", 2) == 0) settings.emplace_back(arguments[i]);
        else options.push_back(arguments[i]);
        if (std::strcmp(arguments[i], "--headless") == 0) {
            setenv("SDL_VIDEODRIVER", "offscreen", 1);
            setenv("SDL_AUDIODRIVER", "dummy", 1);
            // The same texts and dates on every machine, unless a script's caller chooses others; LANG is the machine's own
            // choice and does not count.
            setenv("LC_ALL", "C.UTF-8", 0);
            setenv("TZ", "UTC", 0);
        }
    }
    std::vector<JavaVMOption> machineOptions;
    for (std::string& setting : settings) machineOptions.push_back({setting.data(), nullptr});

    JavaVMInitArgs setup{};
    setup.version = JNI_VERSION_10;
    setup.nOptions = static_cast<jint>(machineOptions.size());
    setup.options = machineOptions.data();
    JavaVM* machine = nullptr;
    JNIEnv* java = nullptr;
    if (createMachine(&machine, &java, &setup) != JNI_OK) {
        std::fputs("the Java machine does not start\n", stderr);
        return 1;
    }
    int result = launch(java, options);
    if (java->ExceptionCheck()) {
        java->ExceptionDescribe();
        result = 1;
    }
    machine->DestroyJavaVM();
    return result;
}
