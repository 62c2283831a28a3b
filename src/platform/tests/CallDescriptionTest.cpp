#include "CallDescription.h"

#include <QString>
#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;
using Line = CallDescription::Line;

namespace {

/// The description of another WebRTC implementation, shortened.
const auto description = QStringLiteral(R"(v=0
o=- 4611731400430051336 2 IN IP4 127.0.0.1
s=-
t=0 0
a=group:BUNDLE 0 1
a=fingerprint:sha-256 %1
m=audio 9 UDP/TLS/RTP/SAVPF 109 0
c=IN IP4 0.0.0.0
a=candidate:1 1 udp 2122260223 192.0.2.7 51472 typ host generation 0 network-id 1
a=candidate:2 1 udp 2122260223 printer.local 51473 typ host
a=candidate:3 1 tcp 1518280447 192.0.2.7 9 typ host
a=ice-ufrag:F7gI
a=ice-pwd:x9cml/YzichV2+XlhiMu8g+1
a=setup:actpass
a=mid:0
a=rtpmap:0 PCMU/8000
a=rtpmap:109 opus/48000/2
a=ssrc:1001 cname:4TOk42mSjXCkVIa6
m=video 9 UDP/TLS/RTP/SAVPF 97
c=IN IP4 0.0.0.0
a=mid:1
a=recvonly
a=rtpmap:97 VP8/90000
a=rtpmap:98 H264/90000
a=rtpmap:99 rtx/90000
a=fmtp:99 apt=98
a=rtpmap:100 rtx/90000
a=fmtp:100 apt=97
)")
                             .arg(QString("ab:").repeated(32).chopped(1));

} // namespace

TEST(CallDescriptionTest, PassesOnOnlyKnownAttributes) {
    const auto read = CallDescription::read(description);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->lines, (std::vector<Line>{{Line::Sound, 109}, {Line::Pictures, 97}}));
    EXPECT_TRUE(read->fingerprint.startsWith("AB:AB:"));
    const auto text = read->text.toStdString();
    EXPECT_THAT(text, HasSubstr("a=candidate:1 1 udp 2122260223 192.0.2.7 51472 typ host\r\n"));
    // Lost packets of pictures can be sent again.
    EXPECT_THAT(text, HasSubstr("SAVPF 97 100\r\n"));
    EXPECT_THAT(text, HasSubstr("a=rtpmap:100 rtx/90000\r\na=fmtp:100 apt=97\r\n"));
    for (const auto* each : {"H264", "apt=98", "PCMU", "printer", "candidate:3", "recvonly", "generation"})
        EXPECT_THAT(text, Not(HasSubstr(each)));
}

TEST(CallDescriptionTest, RefusesInvalidDescriptions) {
    const auto changed = [](const char* from, const char* to) {
        return QString(description).replace(from, to);
    };
    const QString cases[] = {{},
                             "v=0",
                             description + QString(100'000, 'x'),
                             description + description.section("m=", 1),
                             changed("a=fingerprint", "a=footprint"),
                             changed("a=ice-pwd", "a=ice"),
                             changed("a=mid:1", "a=mid:"),
                             changed("a=mid:1", "a=mid:0"),
                             changed("opus", "opera"),
                             changed("rtpmap:97", "rtpmap:300"),
                             changed("m=video", "m=smell")};
    for (const auto& text : cases)
        EXPECT_FALSE(CallDescription::read(text)) << text.left(2000).toStdString();
}
