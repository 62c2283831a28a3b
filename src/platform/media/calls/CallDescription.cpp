#include "CallDescription.h"

#include <QRegularExpression>
#include <algorithm>

namespace {

/// The maximum length of a description, about ten times the usual one.
constexpr qsizetype maxTextLength = 64 << 10;
constexpr int maxCandidates = 50, maxSources = 4;

struct Medium {
    CallDescription::Line::Kind kind;
    /// Lines of SDP. "%1" is the payload type of our codec, or the port for texts.
    const char* text;
    const char* codec;
    /// The form of the attribute that contains this number.
    const char* number;
};
#define PAYLOAD "(?:9[6-9]|1[01]\\d|12[0-7])"
constexpr Medium media[] = {
    {CallDescription::Line::Sound, "audio 9 UDP/TLS/RTP/SAVPF %1",
     "a=sendrecv\na=rtcp-mux\na=rtpmap:%1 OPUS/48000/2\n", "rtpmap:" PAYLOAD " (?i:opus)/48000/2"},
    {CallDescription::Line::Pictures, "video 9 UDP/TLS/RTP/SAVPF %1",
     "a=sendrecv\na=rtcp-mux\na=rtpmap:%1 VP8/90000\na=rtcp-fb:%1 nack pli\na=rtcp-fb:%1 ccm fir\n",
     "rtpmap:" PAYLOAD " (?i:vp8)/90000"},
    {CallDescription::Line::Texts, "application 9 UDP/DTLS/SCTP webrtc-datachannel", "a=sctp-port:%1\n",
     "sctp-port:[1-9]\\d{0,3}"}};

/// Returns up to `maximum` attributes of a certain form, without the text after it.
QString attributes(const QString& section, const QString& form, int maximum = 1) {
    const QRegularExpression expression("^a=(?:" + form + ")(?=$| )", QRegularExpression::MultilineOption);
    QString found;
    for (auto matches = expression.globalMatch(section); matches.hasNext() && maximum-- > 0;)
        found += matches.next().captured() + '\n';
    return found;
}

QString valueOf(const QString& attribute) {
    return attribute.section(':', 1).section(' ', 0, 0).trimmed();
}

/// Returns the attributes that identify the other end, and those for reaching it. Empty if one of them is
/// missing.
QString peerAttributes(const QString& section) {
    QString way;
    for (const auto* form : {"ice-ufrag:[\\w+/]{4,256}", "ice-pwd:[\\w+/]{22,256}",
                             "setup:(?:actpass|active|passive)", "fingerprint:sha-256 [\\w:]{95}"}) {
        const auto attribute = attributes(section, form);
        if (attribute.isEmpty())
            return {};
        way += attribute;
    }
    const QString place = "\\d{1,10} [\\da-fA-F.:]{3,45} \\d{1,5} typ (?:host|srflx|prflx|relay)"
                          "(?: raddr [\\da-fA-F.:]{3,45} rport \\d{1,5})?";
    return way + attributes(section,
                            "candidate:[\\w+/]{1,32} 1 (?:(?i:udp) " + place + "|(?i:tcp) " + place +
                                " tcptype (?:active|passive|so))",
                            maxCandidates);
}

/// Returns the payload type of retransmitted packets, or empty if the other end doesn't support them.
QString repeatsOf(const QString& section, const QString& payload) {
    for (const auto& format : attributes(section, "fmtp:" PAYLOAD " apt=" PAYLOAD, 50).split('\n'))
        if (const auto number = valueOf(format); format.endsWith(" apt=" + payload) && number != payload &&
                                                 section.contains("\na=rtpmap:" + number + " rtx/90000\n"))
            return number;
    return {};
}

} // namespace

bool CallDescription::has(Line::Kind kind) const {
    return std::ranges::find(lines, kind, &Line::kind) != lines.end();
}

std::optional<CallDescription> CallDescription::read(const QString& text) {
    if (text.size() > maxTextLength)
        return std::nullopt;
    auto sections = QString(text).remove('\r').split("\nm=");
    const auto common = sections.takeFirst();
    // All lines use the connection of the first one.
    const auto way = peerAttributes(sections.value(0) + '\n' + common);
    if (way.isEmpty())
        return std::nullopt;

    CallDescription description{.fingerprint = way.section("sha-256 ", 1).first(95).toUpper().toLatin1()};
    QString names, lines;
    for (const auto& section : sections) {
        const auto* const medium = std::ranges::find_if(media, [&](const Medium& medium) {
            return section.section(' ', 0, 0) == QString(medium.text).section(' ', 0, 0);
        });
        const auto name = attributes(section, "mid:[\\w.-]{1,32}");
        // GStreamer ends the whole program if two lines have the same name.
        if (medium == std::end(media) || name.isEmpty() || description.has(medium->kind) ||
            names.split(' ').contains(valueOf(name)))
            return std::nullopt;
        const auto number = valueOf(attributes(section, medium->number));
        if (number.isEmpty())
            return std::nullopt;
        description.lines.push_back({medium->kind, medium->kind == Line::Texts ? 0 : number.toInt()});
        names += ' ' + valueOf(name);
        const auto repeats = medium->kind == Line::Pictures ? repeatsOf(section + '\n', number) : QString();
        auto line = QLatin1String("m=") + medium->text + "%2\nc=IN IP4 0.0.0.0\n" + medium->codec;
        if (!repeats.isEmpty())
            line += "a=rtcp-fb:%1 nack\na=rtpmap:%3 rtx/90000\na=fmtp:%3 apt=%1\n";
        line.replace("%2", repeats.isEmpty() ? "" : " " + repeats).replace("%3", repeats);
        lines += line.replace("%1", number) + name + way +
                 attributes(section, "ssrc:\\d{1,10} cname:[\\w@.+/-]{1,128}", maxSources);
    }
    const auto whole = "v=0\no=- 1 1 IN IP4 0.0.0.0\ns=-\nt=0 0\na=ice-options:trickle\n" +
                       attributes(common, "ice-lite") + "a=group:BUNDLE" + names + '\n' + lines;
    description.text = whole.toLatin1().replace('\n', "\r\n");
    return description;
}
