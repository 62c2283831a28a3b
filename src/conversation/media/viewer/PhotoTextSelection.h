#pragma once

#include "ChatMediaItem.h"
#include "Conversation.h"
#include "PhotoText.h"

#include <QVariant>

/// The text in a photo of the viewer, and its selection.
///
/// All positions are fractions of the photo's width, so that they are valid at any size.
class PhotoTextSelection : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatMediaItem, media)
    /// The photo is loaded, so that its text can be read.
    OBSERVED(bool, loaded)
    /// The whole text; empty if there is none, or until it is recognized.
    DERIVED(QString, text)
    /// The bars behind the selected lines, each with its centre (`x` and `y`), `width`, `height` and `angle`.
    DERIVED(QVariantList, bars)

public:
    PhotoTextSelection();
    ~PhotoTextSelection() override;

    /// Sets the size and the words of the photo.
    void setWords(const QSizeF& photo, std::vector<PhotoWord> found);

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

    void restart();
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
    RunningTask reading;
    TaskScope scope;
};
