#include "TestBus.h"

#include <QDir>
#include <QGuiApplication>
#include <QLoggingCategory>
#include <QStandardPaths>
#include <gtest/gtest.h>

int main(int count, char** arguments) {
    QDir::setCurrent(TOP_FOLDER);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    // The settings of the desktop that the tests are started on are no part of them.
    qputenv("GSETTINGS_BACKEND", "memory");
    QStandardPaths::setTestModeEnabled(true);
    // What components say of themselves is noise here; QT_LOGGING_RULES brings it back.
    QLoggingCategory::setFilterRules(
        "*.info=false\n*.critical=false\nqt.*.critical=true\ndefault.critical=true");
    testing::InitGoogleTest(&count, arguments);
    QGuiApplication application(count, arguments);
    startTestBus();
    return RUN_ALL_TESTS();
}
