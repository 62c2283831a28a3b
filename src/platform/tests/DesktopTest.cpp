#include "Desktop.h"

#include <QDesktopServices>
#include <QObject>
#include <gtest/gtest.h>

namespace {

const auto schemes = {"https", "http", "mailto", "file", "ssh", "javascript", "vynos"};

/// Stands in for the person's programs.
class Programs : public QObject {
    Q_OBJECT
public:
    Programs() {
        for (const auto* scheme : schemes)
            QDesktopServices::setUrlHandler(scheme, this, "open");
    }
    ~Programs() override {
        for (const auto* scheme : schemes)
            QDesktopServices::unsetUrlHandler(scheme);
    }
    Q_INVOKABLE void open(const QUrl& address) { opened = address; }

    QUrl opened;
};

} // namespace

TEST(Desktop, OpensOnlyWhatIsShown) {
    const std::pair<const char*, bool> cases[] = {
        {"https://example.com/a?b=c d", true},
        {"http://127.0.0.1:8080/callback", true},
        {"HTTP://example.com", true},
        {"mailto:kim@example.com", true},
        {"file:///home/kim/report.pdf", true},
        {"https:///path", false},
        {"example.com", false},
        {"", false},
        {"ssh://-oProxyCommand=touch/x", false},
        {"javascript:alert(1)", false},
        {"vynos://auth?session=1", false},
    };
    for (const auto& [address, opens] : cases) {
        Programs programs;
        EXPECT_EQ(openAddress(QUrl(address)), opens) << address;
        EXPECT_EQ(programs.opened, opens ? QUrl(address) : QUrl()) << address;
    }
}

#include "DesktopTest.moc"
