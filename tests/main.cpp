#include "TestBus.h"
#include "TestEnvironment.h"
#include "TestPrograms.h"

#include <QDir>
#include <QGuiApplication>
#include <QLoggingCategory>
#include <QStandardPaths>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <sanitizer/lsan_interface.h>

#if __has_feature(address_sanitizer)
namespace {

// Memory that libraries allocate while they are loaded doesn't count as a leak.
void beforeLibraries(int, char**, char**) {
    __lsan_disable();
}
[[gnu::section(".preinit_array"), gnu::used]] void (*const runFirst)(int, char**, char**) = beforeLibraries;
[[gnu::constructor]] void afterLibraries() {
    __lsan_enable();
}

} // namespace

// GLib leaks its table of names whenever that has to grow. These are the functions that add names to it.
#define ADD_NAME(Result, function)                                                                           \
    extern "C" Result function(const char* name);                                                            \
    Result function(const char* name) {                                                                      \
        static const auto original = reinterpret_cast<Result (*)(const char*)>(dlsym(RTLD_NEXT, #function)); \
        const __lsan::ScopedDisabler ignored;                                                                \
        return original(name);                                                                               \
    }
ADD_NAME(unsigned, g_quark_from_static_string)
ADD_NAME(unsigned, g_quark_from_string)
ADD_NAME(const char*, g_intern_static_string)
ADD_NAME(const char*, g_intern_string)

extern "C" const char* __lsan_default_suppressions();
const char* __lsan_default_suppressions() {
    // Leaks of the client of PulseAudio if there is no server, of SRT when it is loaded, and of certificates
    // if a call ends while GStreamer is still exchanging them.
    return "leak:libpulse\nleak:libsrt\nleak:libcrypto\n";
}
#endif

int main(int count, char** arguments) {
    useTestEnvironment(arguments);
    QDir::setCurrent(TOP_FOLDER);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    // Don't use the settings of the desktop on which the tests run.
    qputenv("GSETTINGS_BACKEND", "memory");
    // Prevents tests from downloading anything.
    qputenv("VYN_RUNTIME_HOST", "127.0.0.1:1");
    QStandardPaths::setTestModeEnabled(true);
    TestPrograms::install();
    // Disables the logs of components, unless QT_LOGGING_RULES enables them.
    QLoggingCategory::setFilterRules(
        "*.info=false\n*.critical=false\nqt.*.critical=true\ndefault.critical=true");
    testing::InitGoogleTest(&count, arguments);
    QGuiApplication application(count, arguments);
    startTestBus();
    const int result = RUN_ALL_TESTS();
    // The event loop releases what tasks have requested after the end of their session.
    QCoreApplication::sendPostedEvents();
    return result;
}
