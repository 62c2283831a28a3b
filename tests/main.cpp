#include <QGuiApplication>
#include <QStandardPaths>
#include <gtest/gtest.h>

int main(int count, char** arguments) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    QStandardPaths::setTestModeEnabled(true);
    testing::InitGoogleTest(&count, arguments);
    QGuiApplication application(count, arguments);
    return RUN_ALL_TESTS();
}
