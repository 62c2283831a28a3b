#include "TestBus.h"
#include "TestPlace.h"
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

// What libraries allocate as they are loaded is none of our leaks.
void beforeLibraries(int, char**, char**) {
    __lsan_disable();
}
[[gnu::section(".preinit_array"), gnu::used]] void (*const runFirst)(int, char**, char**) = beforeLibraries;
[[gnu::constructor]] void afterLibraries() {
    __lsan_enable();
}

} // namespace

// GLib drops its table of names whenever it outgrows it: these are its functions that do.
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
    // The client of PulseAudio, where there is no server; what SRT sets up for itself when it is loaded; the
    // display that pages of agents draw on; certificates of calls that end while GStreamer still exchanges
    // them.
    return "leak:libpulse\nleak:libsrt\nleak:libxkbcommon\nleak:libQt6WaylandCompositor\nleak:libcrypto\n";
}
#endif

int main(int count, char** arguments) {
    beginAtTestPlace(arguments);
    QDir::setCurrent(TOP_FOLDER);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    // The settings of the desktop that the tests are started on are no part of them.
    qputenv("GSETTINGS_BACKEND", "memory");
    // Nothing leaves this computer.
    qputenv("VYN_RUNTIME_HOST", "127.0.0.1:1");
    QStandardPaths::setTestModeEnabled(true);
    TestPrograms::install();
    // What components say of themselves is noise here; QT_LOGGING_RULES brings it back.
    QLoggingCategory::setFilterRules(
        "*.info=false\n*.critical=false\nqt.*.critical=true\ndefault.critical=true");
    testing::InitGoogleTest(&count, arguments);
    QGuiApplication application(count, arguments);
    startTestBus();
    const int result = RUN_ALL_TESTS();
    // What a task asks for after the end of its session is let go by the event loop.
    QCoreApplication::sendPostedEvents();
    return result;
}
