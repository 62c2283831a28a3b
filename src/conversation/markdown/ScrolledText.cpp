#include "ScrolledText.h"

#include "Clipboard.h"
#include "FaceCatalog.h"
#include "PictureNode.h"
#include "ScrollAnchor.h"
#include "VisiblePart.h"

#include <QElapsedTimer>
#include <QFontMetricsF>
#include <QKeyEvent>
#include <QQuickWindow>
#include <QSGTexture>
#include <QSGTransformNode>
#include <cmath>

namespace {

/// The text is laid out this many pixels beyond its visible part.
constexpr int reach = 500;
/// Lines of code aren't wrapped before this width, which still fits into a picture.
constexpr int maxLineLength = 2000;
/// The width of an emoji, as a fraction of the font's height.
constexpr qreal emojiWidth = 0.88;
/// How long a frame may be delayed by layouts, and by painting, in milliseconds.
constexpr int maxWait = 10;

/// Calls `take` with the length of each line, ignoring wrapped ones.
template <class Take>
void forEachLine(const StyledText& text, Take take) {
    for (const auto& paragraph : text.paragraphs) {
        qsizetype length = 0;
        for (const auto& run : paragraph.runs) {
            for (const auto letter : run.text) {
                ++length;
                if (letter == u'\n' || letter == QChar::LineSeparator)
                    take(std::exchange(length, 0) - 1);
            }
        }
        take(length);
    }
}

/// Estimates the average width of a letter in this text.
qreal letterWidth(const StyledText& text, const QFontMetricsF& metrics) {
    constexpr int enough = 60;
    for (const auto& paragraph : text.paragraphs) {
        for (const auto& run : paragraph.runs) {
            auto sample = run.text.left(enough).simplified();
            if (sample.isEmpty())
                continue;
            const auto length = qreal(sample.size());
            // Emoji are pictures, which would have to be decoded to be measured, and measuring rare letters
            // would search for their fonts. Both halves of an emoji are as wide as a letter.
            qreal emoji = 0;
            sample.removeIf([&emoji](QChar letter) {
                if (StyledText::layoutCost(QStringView(&letter, 1)) == 1)
                    return false;
                emoji += FaceCatalog::face(letter) ? 1 : 0.5;
                return true;
            });
            return (metrics.horizontalAdvance(sample) + emoji * emojiWidth * metrics.height()) / length;
        }
    }
    return metrics.averageCharWidth();
}

} // namespace

/// Has no transformation of its own. But without a graphics card, Qt only puts nodes that are added later in
/// their place if their parent is a transform node.
struct ScrolledText::Pages : QSGTransformNode {
    std::map<int, QSGTransformNode*> places;
};

ScrolledText::ScrolledText(QQuickItem* parent)
    : TextView(parent) {
    setFlag(ItemHasContents);
    setAcceptedMouseButtons(Qt::LeftButton);
    setAcceptHoverEvents(true);
}

ScrolledText::~ScrolledText() {
    disconnect(frames);
}

void ScrolledText::write() {
    pieces.clear();
    for (auto& piece : piecesOf(text))
        pieces.push_back({.content = std::move(piece)});
    anchor = cursor = {};
    fit();
}

int ScrolledText::gapBefore(size_t piece) const {
    if (piece == 0)
        return 0;
    return pieces[piece].content.join == TextPiece::Join::paragraph ? MessageTextStyle::paragraphGap
                                                                    : MessageTextStyle::leading;
}

int ScrolledText::guessedHeight(const TextPiece& piece) const {
    const auto look = this->textStyle();
    const qreal letter = letterWidth(piece.text, QFontMetricsF(look.font));
    int lines = 0;
    forEachLine(piece.text, [&](qsizetype length) {
        lines += std::max(1, int(std::ceil(qreal(length) * letter / lineWidth)));
    });
    return lines * int(look.block().lineHeight()) - MessageTextStyle::leading;
}

void ScrolledText::fit() {
    const QFontMetricsF metrics(textStyle().font);
    qreal longest = 0;
    for (const auto& piece : pieces) {
        qsizetype letters = 0;
        forEachLine(piece.content.text, [&](qsizetype length) { letters = std::max(letters, length); });
        longest = std::max(longest, qreal(letters) * letterWidth(piece.content.text, metrics));
    }
    // Some lines have wider letters than others.
    lineWidth = int(std::min({longest * 1.2 + 8, widest.value(), qreal(maxLineLength)}));
    if (lineWidth <= 0)
        return;
    int height = 0;
    for (size_t index = 0; index < pieces.size(); ++index) {
        auto& piece = pieces[index];
        piece.page.reset();
        piece.height = guessedHeight(piece.content);
        height += gapBefore(index) + piece.height;
    }
    setImplicitSize(lineWidth, height);
    repaint();
    polish();
}

void ScrolledText::repaint() {
    for (auto& piece : pieces)
        piece.painted.reset();
    update();
}

QRectF ScrolledText::visibleArea() const {
    return visiblePart(*this, {implicitWidth(), implicitHeight()});
}

void ScrolledText::layOut(Piece& piece) const {
    piece.page = std::make_unique<LaidOutText>();
    piece.page->write(piece.content.text, textStyle());
    piece.page->fit(lineWidth);
    piece.height = int(std::ceil(piece.page->size().height()));
    piece.painted.reset();
}

/// Lays out the pieces within this distance of the visible part. Returns the height of the whole text.
int ScrolledText::prepare(int ahead, QRectF& seen, const QDeadlineTimer& deadline) {
    int height = 0;
    for (size_t index = 0; index < pieces.size(); ++index) {
        auto& piece = pieces[index];
        const int top = height + gapBefore(index);
        const auto isWithin = [&](int distance) {
            return top <= seen.bottom() + distance && top + piece.height >= seen.top() - distance;
        };
        if (!isWithin(reach)) {
            piece.page.reset();
        } else if (!piece.page && isWithin(ahead)) {
            if (deadline.hasExpired()) {
                isBehind = true;
            } else {
                const int before = piece.height;
                layOut(piece);
                if (top < seen.top())
                    seen.translate(0, piece.height - before);
            }
        }
        height = top + piece.height;
    }
    return height;
}

void ScrolledText::updatePolish() {
    auto seen = visibleArea();
    // Store it even if nothing is visible. Otherwise, each frame would request another one.
    shownArea = seen;
    isBehind = false;
    if (seen.isEmpty())
        return;
    const auto before = seen.top();
    // This function may run several times before the next frame.
    const QDeadlineTimer deadline(std::max<qint64>(0, maxWait - spent));
    QElapsedTimer timer;
    timer.start();
    prepare(0, seen, deadline);
    const int height = prepare(reach, seen, deadline);
    spent += timer.elapsed();
    const int above = int(seen.top() - before);
    shownArea = seen;
    update();
    if (height == int(implicitHeight()))
        return;
    // The new height may bring other pieces into view. They are checked after the list has moved.
    polish();
    setImplicitHeight(height);
    for (auto* around = parentItem(); around && above != 0; around = around->parentItem())
        if (auto* const list = dynamic_cast<ScrollAnchor*>(around))
            return list->keepAnchored(above);
}

void ScrolledText::followWindow(QQuickWindow* window) {
    disconnect(frames);
    if (window)
        frames = connect(window, &QQuickWindow::frameSwapped, this, [this] {
            spent = 0;
            if (isVisible() && (isBehind || visibleArea() != shownArea))
                polish();
        });
}

void ScrolledText::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemSceneChange)
        followWindow(data.window);
    if (change == ItemSceneChange || change == ItemDevicePixelRatioHasChanged)
        repaint();
    if (change == ItemSceneChange || change == ItemVisibleHasChanged) {
        polish();
        update();
    }
    if (change == ItemActiveFocusHasChanged && !data.boolValue)
        select(cursor, cursor);
    TextView::itemChange(change, data);
}

void ScrolledText::paint(Piece& piece, QSGTransformNode& place, const LaidOutText::Part& selected) const {
    const auto image = piece.page->paint(window()->effectiveDevicePixelRatio(),
                                         {color, selectionColor, selectedTextColor}, selected);
    auto* const before = place.firstChild();
    auto* const picture = updatePictureNode(
        before, *this, {{-LaidOutText::margin, -LaidOutText::margin}, image.deviceIndependentSize()},
        std::shared_ptr<QSGTexture>(
            window()->createTextureFromImage(image, QQuickWindow::TextureHasAlphaChannel)));
    if (!before)
        place.appendChildNode(picture);
    piece.painted = selected;
}

QSGNode* ScrolledText::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (!isVisible())
        return old;
    auto* const pages = old ? static_cast<Pages*>(old) : new Pages;
    const QDeadlineTimer deadline(maxWait);
    int top = 0;
    for (int index = 0; index < int(pieces.size()); ++index) {
        auto& piece = pieces[size_t(index)];
        top += gapBefore(size_t(index));
        if (piece.page) {
            auto*& place = pages->places[index];
            if (!place) {
                place = new QSGTransformNode;
                pages->appendChildNode(place);
                piece.painted.reset();
            }
            if (const auto selected = selectedIn(index); piece.painted != selected) {
                if (deadline.hasExpired())
                    isBehind = true;
                else
                    paint(piece, *place, selected);
            }
            QMatrix4x4 moved;
            moved.translate(0, float(top));
            place->setMatrix(moved);
        }
        top += piece.height;
    }
    // Remove pieces that are out of view, and those that are left from a longer text.
    std::erase_if(pages->places, [&](const auto& place) {
        if (place.first < int(pieces.size()) && pieces[size_t(place.first)].page)
            return false;
        pages->removeChildNode(place.second);
        delete place.second;
        return true;
    });
    return pages;
}

// Selecting and links

ScrolledText::Place ScrolledText::placeAt(const QPointF& point) const {
    int top = 0;
    for (size_t index = 0; index < pieces.size(); ++index) {
        const auto& piece = pieces[index];
        top += gapBefore(index);
        if (point.y() < top + piece.height || index + 1 == pieces.size())
            return {int(index), piece.page ? piece.page->positionAt(point - QPointF(0, top)) : 0};
        top += piece.height;
    }
    return {};
}

std::pair<const LaidOutText*, QPointF> ScrolledText::pageAt(const QPointF& point) const {
    int top = 0;
    for (size_t index = 0; index < pieces.size(); ++index) {
        const auto& piece = pieces[index];
        top += gapBefore(index);
        if (piece.page && point.y() >= top && point.y() < top + piece.height)
            return {piece.page.get(), point - QPointF(0, top)};
        top += piece.height;
    }
    return {};
}

QString ScrolledText::linkAt(const QPointF& point) const {
    const auto [page, place] = pageAt(point);
    return page ? page->linkAt(place) : QString();
}

LaidOutText::Part ScrolledText::selectedIn(int piece) const {
    const auto [from, to] = std::minmax(anchor, cursor);
    if (piece < from.piece || piece > to.piece || from == to)
        return {};
    return {piece == from.piece ? from.position : 0,
            piece == to.piece ? to.position : std::numeric_limits<int>::max()};
}

void ScrolledText::select(const Place& from, const Place& to) {
    anchor = from;
    cursor = to;
    update();
}

void ScrolledText::selectAll() {
    select({}, {int(pieces.size()) - 1, std::numeric_limits<int>::max()});
}

QString ScrolledText::selectedText() const {
    QString selected;
    const auto [from, to] = std::minmax(anchor, cursor);
    for (int index = from.piece; index <= to.piece && from != to; ++index) {
        const auto& piece = pieces[size_t(index)];
        LaidOutText page;
        page.write(piece.content.text, textStyle());
        if (index > from.piece && piece.content.join != TextPiece::Join::none)
            selected += u'\n';
        selected += page.words(selectedIn(index));
    }
    return selected;
}

void ScrolledText::hoverMoveEvent(QHoverEvent* event) {
    setCursor(!linkAt(event->position()).isEmpty() ? Qt::PointingHandCursor
              : selectable                         ? Qt::IBeamCursor
                                                   : Qt::ArrowCursor);
    const auto [page, place] = pageAt(event->position());
    hiddenAddress = page ? page->hiddenAddress(place) : QString();
    event->ignore();
}

void ScrolledText::hoverLeaveEvent(QHoverEvent* event) {
    hiddenAddress = QString();
    event->ignore();
}

void ScrolledText::mousePressEvent(QMouseEvent* event) {
    pressedLink = linkAt(event->position());
    if (!selectable) {
        event->setAccepted(!pressedLink.isEmpty());
        return;
    }
    const auto place = placeAt(event->position());
    const auto start = event->modifiers() & Qt::ShiftModifier && hasActiveFocus() ? anchor : place;
    forceActiveFocus(Qt::MouseFocusReason);
    select(start, place);
    setKeepMouseGrab(true);
}

void ScrolledText::mouseMoveEvent(QMouseEvent* event) {
    if (selectable)
        select(anchor, placeAt(event->position()));
}

void ScrolledText::mouseReleaseEvent(QMouseEvent* event) {
    setKeepMouseGrab(false);
    const auto link = std::exchange(pressedLink, {});
    if (!link.isEmpty() && anchor == cursor && linkAt(event->position()) == link)
        Q_EMIT linkOpened(link);
}

void ScrolledText::mouseDoubleClickEvent(QMouseEvent* event) {
    const auto place = placeAt(event->position());
    const auto& page = pieces[size_t(place.piece)].page;
    if (!selectable || !page)
        return;
    const auto word = page->wordAt(place.position);
    select({place.piece, word.from}, {place.piece, word.to});
}

bool ScrolledText::event(QEvent* event) {
    if (event->type() == QEvent::ShortcutOverride) {
        auto* const keys = static_cast<QKeyEvent*>(event);
        event->setAccepted(keys->matches(QKeySequence::Copy) || keys->matches(QKeySequence::SelectAll));
        return event->isAccepted();
    }
    return TextView::event(event);
}

void ScrolledText::keyPressEvent(QKeyEvent* event) {
    if (event->matches(QKeySequence::SelectAll))
        selectAll();
    else if (event->matches(QKeySequence::Copy) && anchor != cursor)
        Clipboard().copy(selectedText());
    else
        event->ignore();
}

#include "moc_ScrolledText.cpp"
