#pragma once

#include "Conversation.h"
#include "PhotoText.h"

#include <QVariant>

/// The text in a photo that is looked at, and what the person has selected of it.
///
/// All places are in widths of the photo, so that they hold at every size.
class PhotoTextSelection : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// The `ChatMediaItem` to read; null before it can be seen.
    OBSERVED(QVariant, media)
    /// All of the text; empty when there is none, or none is known yet.
    DERIVED(QString, text)
    /// A bar behind each selected line, with its middle, `width`, `height` and `angle`.
    DERIVED(QVariantList, bars)

public:
    PhotoTextSelection();
    ~PhotoTextSelection() override;

    /// Takes the photo's size and its words.
    void take(const QSizeF& photo, std::vector<PhotoWord> found);

    Q_INVOKABLE bool isText(const QPointF& place) const;
    Q_INVOKABLE void begin(const QPointF& place);
    Q_INVOKABLE void extend(const QPointF& place);
    Q_INVOKABLE void selectWord(const QPointF& place);
    Q_INVOKABLE void selectAll();
    Q_INVOKABLE void clear();
    Q_INVOKABLE void copy() const;
    QString selected() const;

private:
    struct Line {
        size_t first = 0;
        size_t last = 0;
        /// In radians.
        double angle = 0;
        double height = 0;
    };
    struct Range {
        size_t first = 0;
        size_t last = 0;
    };

    void begin();
    Task<> read();
    void findLines();
    QPointF middle(size_t word) const { return words[word].place.center(); }
    size_t nearest(const QPointF& place) const;
    void select(std::optional<Range> range);
    QVariantList barsOf(const Range& range) const;

    std::vector<PhotoWord> words;
    std::vector<Line> lines;
    std::optional<Range> chosen;
    size_t start = 0;
    std::vector<QPropertyNotifier> changes;
    RunningTask reading;
    TaskScope scope;
};
