#include "OfferedLines.h"

std::vector<OfferedLine> offeredLines(const QString& description) {
    std::vector<OfferedLine> lines;
    for (const QStringView text : QStringView(description).tokenize(u'\n')) {
        if (text.startsWith(u"m="))
            lines.emplace_back();
        // As in "a=rtpmap:111 opus/48000/2".
        const auto number = text.sliced(std::min<qsizetype>(text.size(), 9)).split(u' ').value(0);
        if (lines.empty() || lines.back().kind != OfferedLine::Other || !text.startsWith(u"a=rtpmap:"))
            continue;
        const auto codec = text.sliced(9 + number.size()).trimmed();
        bool isNumber = false;
        const int payload = number.toInt(&isNumber);
        if (!isNumber || payload < 0 || payload > 127)
            continue;
        if (codec.startsWith(u"opus/48000", Qt::CaseInsensitive))
            lines.back() = {OfferedLine::Sound, payload};
        else if (codec.startsWith(u"vp8/90000", Qt::CaseInsensitive))
            lines.back() = {OfferedLine::Pictures, payload};
    }
    return lines;
}
