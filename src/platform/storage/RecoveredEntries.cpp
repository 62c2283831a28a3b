#include "RecoveredEntries.h"

#include "WriteAheadLog.h"

#include <QFile>
#include <QtEndian>
#include <optional>
#include <set>

// See the documentation of SQLite's file format: https://www.sqlite.org/fileformat2.html

namespace {

constexpr auto pageSize = WriteAheadLog::pageSize;

QByteArray contentOf(const QString& path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

/// Reads consecutive values. After the end, it returns zeros and sets `failed`.
class Reader {
public:
    explicit Reader(QByteArrayView bytes, qsizetype place = 0)
        : bytes(bytes)
        , place(place) {}

    template <class Number>
    Number number() {
        const auto part = take(sizeof(Number));
        return part.isEmpty() ? Number() : qFromBigEndian<Number>(part.data());
    }
    /// Reads a variable-length integer. Each byte contains seven bits, and its highest bit says whether more
    /// bytes follow. Only the ninth byte contains eight bits.
    quint64 packedNumber() {
        quint64 value = 0;
        for (int byte = 0; byte < 9; ++byte) {
            const auto next = number<quint8>();
            if (byte == 8)
                return value << 8 | next;
            value = value << 7 | (next & 0x7f);
            if (next < 0x80)
                break;
        }
        return value;
    }
    QByteArrayView take(quint64 size) {
        if (place < 0 || size > quint64(std::max<qsizetype>(0, bytes.size() - place))) {
            failed = true;
            return {};
        }
        const auto part = bytes.sliced(place, qsizetype(size));
        place += qsizetype(size);
        return part;
    }

    bool failed = false;

private:
    QByteArrayView bytes;
    qsizetype place;
};

/// Returns the pages by their numbers, which start at 1.
std::map<quint32, QByteArray> pagesOf(const QString& path) {
    std::map<quint32, QByteArray> pages;
    const auto content = contentOf(path);
    for (qsizetype start = 0; start + pageSize <= content.size(); start += pageSize)
        pages[quint32(start / pageSize + 1)] = content.sliced(start, pageSize);
    return pages;
}

/// The header of a page, with the type and the number of its entries.
struct PageHead {
    explicit PageHead(QByteArrayView page, qsizetype place = 0) {
        Reader head(page, place);
        kind = head.number<quint8>();
        head.take(2);
        cells = head.number<quint16>();
        begin = head.number<quint16>();
    }
    /// Whether there are entries although their number is 0. In an empty page, `begin` would be the end of
    /// the page.
    bool hidesCells() const { return cells == 0 && begin > 0 && begin < pageSize; }

    quint8 kind;
    quint16 cells;
    quint16 begin;
};

class Salvage {
public:
    Salvage(const QString& file, RecoveredEntries& found)
        : pages(pagesOf(file))
        , found(found) {
        WriteAheadLog log(file);
        found.complete = log.isComplete;
        for (auto& [number, page] : log.pages)
            pages[number] = std::move(page);
        for (const auto& [number, page] : pages)
            // The first page only describes the table.
            if (number > 1)
                readPage(number, page);
        // Each page except for the root must be the child of another one.
        for (const auto child : children)
            found.complete = found.complete && read.erase(child) == 1;
        found.complete = found.complete && read.size() == 1;
    }

private:
    void readPage(quint32 number, const QByteArray& page) {
        const PageHead head(page);
        const bool isBranch = head.kind == 2;
        if (!isBranch && head.kind != 10)
            return;
        read.insert(number);
        Reader places(page, 8);
        if (isBranch)
            children.insert(places.number<quint32>());
        if (head.hidesCells())
            found.complete = false;
        for (int cells = 0; (head.hidesCells() || cells < head.cells) && !places.failed; ++cells) {
            const auto place = places.number<quint16>();
            if (head.hidesCells() && (place < head.begin || place >= pageSize))
                break;
            Reader cell(page, place);
            if (isBranch)
                children.insert(cell.number<quint32>());
            const auto record = recordIn(cell);
            if (!record || !keep(*record))
                found.complete = false;
        }
    }

    /// Reads a record. If it is too long for its page, it continues in others.
    std::optional<QByteArray> recordIn(Reader& cell) const {
        constexpr quint64 maximum = (pageSize - 12) * 64 / 255 - 23;
        constexpr quint64 minimum = (pageSize - 12) * 32 / 255 - 23;
        constexpr quint64 room = pageSize - 4;
        const auto size = cell.packedNumber();
        if (size <= maximum) {
            const auto record = cell.take(size).toByteArray();
            return cell.failed ? std::nullopt : std::optional(record);
        }
        const auto filling = minimum + (size - minimum) % room;
        auto record = cell.take(filling <= maximum ? filling : minimum).toByteArray();
        auto next = cell.number<quint32>();
        while (!cell.failed && quint64(record.size()) < size) {
            const auto page = pages.find(next);
            if (page == pages.end())
                return std::nullopt;
            Reader rest(page->second);
            next = rest.number<quint32>();
            record += rest.take(std::min(room, size - quint64(record.size())));
        }
        return cell.failed ? std::nullopt : std::optional(record);
    }

    bool keep(const QByteArray& record) {
        Reader head(record);
        const auto headSize = head.packedNumber();
        const auto keyKind = head.packedNumber();
        const auto valueKind = head.packedNumber();
        // Only accept a text and a blob.
        if (keyKind < 13 || keyKind % 2 == 0 || valueKind < 12 || valueKind % 2 != 0)
            return false;
        Reader body(record, qsizetype(headSize));
        const auto key = body.take((keyKind - 13) / 2);
        const auto value = body.take((valueKind - 12) / 2);
        // If the same key occurs again, it is an old entry: pages also keep removed ones.
        if (!body.failed)
            found.values.try_emplace(QString::fromUtf8(key), value.toByteArray());
        return !body.failed;
    }

    std::map<quint32, QByteArray> pages;
    RecoveredEntries& found;
    std::set<quint32> read;
    std::set<quint32> children;
};

} // namespace

bool RecoveredEntries::areHidden(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return false;
    // The first page begins with the header of the file, and describes the table. The second page is the root
    // of the table.
    constexpr qsizetype fileHeadSize = 100;
    const auto begin = file.read(2 * pageSize);
    return PageHead(begin, fileHeadSize).hidesCells() || PageHead(begin, pageSize).hidesCells();
}

RecoveredEntries::RecoveredEntries(const QString& file) {
    const Salvage salvage(file, *this);
}
