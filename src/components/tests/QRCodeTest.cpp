#include "QRCode.h"
#include "Awaiting.h"
#include "DesktopFailure.h"
#include "TestPortal.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(QRCode, IsSavedWithSharpModulesAndAWhiteMargin) {
    const QTemporaryDir folder;
    const auto path = folder.filePath(u"code.png"_s);
    TestPortal portal;
    portal.choose({QUrl::fromLocalFile(path)});
    await(saveQRCode(u"https://example.com/i/élis"_s, u"Invitation.png"_s));
    EXPECT_EQ(portal.options["current_name"], "Invitation.png");

    const QImage saved(path);
    const auto code = qrCode(u"https://example.com/i/élis"_s);
    ASSERT_EQ(saved.width(), 12 * (code.width() + 8));
    for (int y = 0; y < saved.height(); ++y) {
        for (int x = 0; x < saved.width(); ++x) {
            const QPoint module(x / 12 - 4, y / 12 - 4);
            const auto expected = code.valid(module) ? code.pixel(module) : qRgb(255, 255, 255);
            ASSERT_EQ(saved.pixel(x, y), expected) << x << "," << y;
        }
    }
}

TEST(QRCode, SavesNothingIfThePersonCancelsAndThrowsOnFailure) {
    TestPortal portal;
    portal.choose({});
    await(saveQRCode(QString(), u"Empty.png"_s));
    portal.choose({QUrl::fromLocalFile(u"/nowhere/code.png"_s)});
    EXPECT_THROW(await(saveQRCode(u"a"_s, u"a.png"_s)), Failure);
    EXPECT_THROW(await(saveQRCode(QString(5000, u'a'), u"a.png"_s)), DesktopFailure);
}
