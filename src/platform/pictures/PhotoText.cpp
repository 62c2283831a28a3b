#include "PhotoText.h"

#include "Clock.h"
#include "GreyPicture.h"
#include "Log.h"
#include "RunningProgram.h"
#include "Worker.h"

#include <QBuffer>
#include <QSet>
#include <algorithm>

namespace {

QByteArray prepared(const QImage& photo) {
    // Screenshots of large screens need this size, because they contain small letters.
    constexpr int maxPixels = 4096;
    QByteArray png;
    QBuffer buffer(&png);
    // Use a low compression, because the picture is only passed to another program.
    greyPicture(photo, maxPixels).save(&buffer, "PNG", 90);
    return png;
}

/// How tesseract looks for text.
struct Reading {
    /// Its page segmentation mode.
    const char* mode;
    /// Below this confidence, the words are usually patterns of walls or leaves.
    double minConfidence;
};
/// Finds paragraphs and columns, but misses text that stands alone, such as a sign or the title of a poster.
constexpr Reading wholePage{"3", 40};
/// Finds single lines anywhere in a photo, but mixes up columns.
constexpr Reading singleLines{"11", 80};

using Line = std::vector<PhotoWord>;

bool isChinese(QChar letter) {
    return letter.script() == QChar::Script_Han ||
           (letter.unicode() >= 0x3000 && letter.unicode() < 0x3040) ||
           (letter.unicode() >= 0xFF00 && letter.unicode() < 0xFF60);
}

/// Reads tesseract's table, with the columns level, page, block, paragraph, line, word, left, top, width,
/// height, confidence and text.
class Table {
public:
    explicit Table(double minConfidence)
        : minConfidence(minConfidence) {}

    std::vector<Line> read(const QByteArray& table) {
        for (const auto& row : QString::fromUtf8(table).split(u'\n'))
            take(row.split(u'\t'));
        return std::move(lines);
    }

private:
    void take(const QStringList& fields) {
        if (fields.size() < 12)
            return;
        const QRectF place(fields[6].toDouble(), fields[7].toDouble(), fields[8].toDouble(),
                           fields[9].toDouble());
        if (fields[0] == u"1")
            page = place.size();
        const auto text = fields[11].trimmed();
        if (fields[0] != u"5" || text.isEmpty() || fields[10].toDouble() < minConfidence || page.isEmpty())
            return;
        const auto line = fields.mid(1, 4);
        if (lines.empty() || line != lastLine)
            lines.emplace_back();
        lastLine = line;
        lines.back().push_back({.text = text,
                                .place = {place.x() / page.width(), place.y() / page.height(),
                                          place.width() / page.width(), place.height() / page.height()},
                                .gap = gapBefore(text)});
    }

    QString gapBefore(const QString& text) const {
        const auto& line = lines.back();
        return line.empty() || (isChinese(line.back().text.back()) && isChinese(text.front())) ? QString()
                                                                                               : QString(" ");
    }

    const double minConfidence;
    QSizeF page;
    QStringList lastLine;
    std::vector<Line> lines;
};

Task<std::vector<Line>> recognize(QByteArray png, Reading reading) {
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert("OMP_THREAD_LIMIT", "1");
    const auto table = co_await runProgram({.program = "nice",
                                            .arguments = {"-n", "10", "tesseract", "stdin", "stdout", "--psm",
                                                          reading.mode, "-l", "eng+chi_sim+chi_tra", "tsv"},
                                            .environment = environment,
                                            .input = png,
                                            .timeout = 120s});
    co_return Table(reading.minConfidence).read(table);
}

/// Tesseract takes many patterns for one or two characters, which often repeat. In Chinese, two different
/// characters are a common word, such as “exit”.
bool isPattern(const Line& line) {
    QString characters;
    for (const auto& word : line)
        for (const QChar character : word.text)
            if (character.isLetterOrNumber())
                characters += character.toLower();
    const QSet<QChar> different(characters.begin(), characters.end());
    const bool isChineseWord = characters.size() == 2 && std::ranges::all_of(characters, isChinese);
    return different.size() < (isChineseWord ? 2 : 3);
}

/// Adds the words that aren't known yet, before the first line below them.
void add(Line found, std::vector<Line>& lines) {
    std::erase_if(found, [&](const PhotoWord& word) {
        return std::ranges::any_of(lines, [&](const Line& line) {
            return std::ranges::any_of(
                line, [&](const PhotoWord& known) { return known.place.intersects(word.place); });
        });
    });
    if (isPattern(found))
        return;
    const auto below = std::ranges::find_if(
        lines, [&](const Line& line) { return line.front().place.top() >= found.front().place.bottom(); });
    lines.insert(below, std::move(found));
}

std::vector<PhotoWord> wordsOf(std::vector<Line> lines) {
    std::vector<PhotoWord> words;
    for (auto& line : lines) {
        line.front().gap = words.empty() ? "" : "\n";
        std::ranges::move(line, std::back_inserter(words));
    }
    return words;
}

} // namespace

Task<std::vector<PhotoWord>> readPhotoText(QImage photo) {
    const auto png = co_await inBackground([photo] { return prepared(photo); });
    std::vector<Line> lines;
    try {
        lines = co_await recognize(png, wholePage);
        for (auto& line : co_await recognize(png, singleLines))
            add(std::move(line), lines);
    } catch (const ProgramFailure&) {
        Log("Photos").error("Couldn't read the text in a photo: is tesseract installed?");
    }
    co_return wordsOf(std::move(lines));
}

QString joined(const std::vector<PhotoWord>& words) {
    QString text;
    for (const auto& word : words)
        text += (text.isEmpty() ? QString() : word.gap) + word.text;
    return text;
}
