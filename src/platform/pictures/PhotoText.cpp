#include "PhotoText.h"

#include "Clock.h"
#include "GreyPicture.h"
#include "Log.h"
#include "RunningProgram.h"
#include "Worker.h"

#include <QBuffer>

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

Task<QByteArray> recognize(QByteArray png) {
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert("OMP_THREAD_LIMIT", "1");
    try {
        co_return co_await runProgram(
            {.program = "nice",
             .arguments = {"-n", "10", "tesseract", "stdin", "stdout", "-l", "eng+chi_sim+chi_tra", "tsv"},
             .environment = environment,
             .input = png,
             .timeout = 120s});
    } catch (const ProgramFailure&) {
        Log("Photos").error("Couldn't read the text in a photo: is tesseract installed?");
        co_return {};
    }
}

bool isChinese(QChar letter) {
    return letter.script() == QChar::Script_Han ||
           (letter.unicode() >= 0x3000 && letter.unicode() < 0x3040) ||
           (letter.unicode() >= 0xFF00 && letter.unicode() < 0xFF60);
}

/// Reads tesseract's table, with the columns level, page, block, paragraph, line, word, left, top, width,
/// height, confidence and text.
class Table {
public:
    std::vector<PhotoWord> read(const QByteArray& table) {
        for (const auto& row : QString::fromUtf8(table).split(u'\n'))
            take(row.split(u'\t'));
        return std::move(words);
    }

private:
    void take(const QStringList& fields) {
        // Below this confidence, the words are usually patterns of walls or leaves.
        constexpr double minConfidence = 40;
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
        words.push_back({.text = text,
                         .place = {place.x() / page.width(), place.y() / page.height(),
                                   place.width() / page.width(), place.height() / page.height()},
                         .gap = gapBefore(text, line)});
        lastLine = line;
    }

    QString gapBefore(const QString& text, const QStringList& line) const {
        if (words.empty())
            return {};
        if (line != lastLine)
            return "\n";
        return isChinese(words.back().text.back()) && isChinese(text.front()) ? QString() : QString(" ");
    }

    QSizeF page;
    QStringList lastLine;
    std::vector<PhotoWord> words;
};

} // namespace

Task<std::vector<PhotoWord>> readPhotoText(QImage photo) {
    const auto png = co_await inBackground([photo] { return prepared(photo); });
    co_return Table().read(co_await recognize(png));
}

QString joined(const std::vector<PhotoWord>& words) {
    QString text;
    for (const auto& word : words)
        text += (text.isEmpty() ? QString() : word.gap) + word.text;
    return text;
}
