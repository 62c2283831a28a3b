#pragma once

#include "MessageCollection.h"
#include "Observed.h"
#include "ScrollAnchor.h"
#include "ShownRow.h"
#include "SmoothScroll.h"
#include "TranscriptGeometry.h"
#include "ViewPool.h"

#include <QBasicTimer>
#include <deque>
#include <unordered_map>

/// The scrolling list of a chat's messages. The message that is being read keeps its position on the screen,
/// even if rows are added, removed or resized. Only the wheel, the scroll bar, keys and a new position in the
/// collection move it.
///
/// Its components are the delegates of the rows. Each has `required property TranscriptRow row`, accepts the
/// width that it is given, and updates its `implicitHeight` immediately (Column and the layouts update theirs
/// too late). Delegates are reused for other rows, and measured before they become visible.
class MessageList : public QQuickItem, public ScrollAnchor, public ViewPool {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(MessageCollection, collection)
    /// The height of what covers the list at its top and bottom. Anything that appears there should cover the
    /// list instead of resizing it, so that the messages don't move.
    OBSERVED(int, topEdge)
    OBSERVED(int, bottomEdge)
    /// The final width while an animation resizes the list, so that rows are laid out only once; otherwise 0.
    OBSERVED(int, paneWidth)
    OBSERVED(bool, reducedMotion)

    Q_PROPERTY(QQmlComponent* olderRow MEMBER olderRow)
    Q_PROPERTY(QQmlComponent* unreadMarker MEMBER unreadMarker)
    Q_PROPERTY(QQmlComponent* timeLabel MEMBER timeLabel)
    Q_PROPERTY(QQmlComponent* messageRow MEMBER messageRow)
    Q_PROPERTY(QQmlComponent* sendRow MEMBER sendRow)
    Q_PROPERTY(QQmlComponent* typingRow MEMBER typingRow)

    /// For a scroll bar, as fractions of the whole height.
    DERIVED(double, scrollPosition)
    DERIVED(double, visibleShare)
    /// The person is scrolling.
    DERIVED(bool, scrolling)

public:
    explicit MessageList(QQuickItem* parent = nullptr);
    ~MessageList() override;

    /// Scrolls to a fraction of the whole height, for the scroll bar.
    Q_INVOKABLE void scrollTo(double position);
    /// Call this before a row is expanded, so that it grows downwards even if the list follows its end.
    Q_INVOKABLE void anchorHere();
    void keepAnchored(int pixels) override;
    bool postpone(std::function<void()> change) override;
    /// Scrolls just far enough to show the whole item, which is part of a row. Does nothing if the item is
    /// higher than the view.
    Q_INVOKABLE void reveal(QQuickItem* item);
    /// Moves the focus to an item in a row, without scrolling to it.
    Q_INVOKABLE void focusInPlace(QQuickItem* item);
    /// Scrolls like this key does. Returns false for keys that don't scroll.
    Q_INVOKABLE bool scrollByKey(int key);

Q_SIGNALS:
    /// Emitted when other messages become visible. `end` and `start` are true near that end of the list,
    /// `start` only if there is older history. `revision` is that of the collection's position.
    void visibleMessagesChanged(const QStringList& messages, bool end, bool start, int revision);
    /// The person wants to see the end of the chat, but the list shows a part of its older history.
    void latestWanted();

private:
    using Span = TranscriptGeometry::Span;
    using Anchor = TranscriptGeometry::Anchor;
    struct VisibleMessages {
        QStringList messages;
        bool end = false;
        bool start = false;
        bool operator==(const VisibleMessages&) const = default;
    };
    struct RowHash {
        size_t operator()(const TranscriptID& row) const { return qHash(row); }
    };

    void updatePolish() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void timerEvent(QTimerEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

    // Layout
    RowFrame frame() const;
    int anchorRow() const { return anchor ? geometry.indexOf(anchor->id) : -1; }
    void restorePosition(bool squeezed);
    void updateRows(const RowFrame& frame);
    void place();
    bool build(TranscriptGeometry::Range range);
    ShownRow& shownRow(int row);
    bool measure(int row, int height);
    /// What the row's height in the cache depends on. Returns nothing if the height isn't cached.
    std::optional<TranscriptMeasurements::Shape> storedShape(int row) const;
    void arrange();
    void report();

    // Preparing rows near the visible ones while there is time
    Span near(int reach) const;
    /// How long a step of the preparation took.
    enum class Step { none, small, large };
    Step prepareNext();
    std::optional<int> nextToBuild() const;
    int heightOutOfSight(int row);
    void putInOrder();

    // Scrolling
    void scrollBy(int pixels);
    void scrollSmoothly(int pixels);
    void moved();
    void beginUserScroll();
    void showFocus();
    bool holdsFocus() const;

    QQmlComponent* component(RowPart part) const;
    QQmlComponent* olderRow = nullptr;
    QQmlComponent* unreadMarker = nullptr;
    QQmlComponent* timeLabel = nullptr;
    QQmlComponent* messageRow = nullptr;
    QQmlComponent* sendRow = nullptr;
    QQmlComponent* typingRow = nullptr;

    QQuickItem content;
    RowDelegates delegates;
    std::unordered_map<TranscriptID, ShownRow, RowHash> rows;
    RowFrame shownFrame;
    int shownTopEdge = 0;

    TranscriptGeometry geometry;
    /// The visible part of the list, between `topEdge` and `bottomEdge`.
    Span view;
    /// The row that keeps its position on the screen when others change. `view.top` is calculated from it.
    std::optional<Anchor> anchor;
    std::optional<TranscriptPosition> position;
    std::optional<TranscriptPosition::Target> target;
    bool hasNewCollection = true;
    /// The list is changing its rows itself, so new heights don't need another layout.
    bool adjusting = false;
    bool showsEnd = false;
    bool nearEnd = false;
    /// Set while `focusInPlace` moves the focus.
    bool focusesInPlace = false;
    bool followsEnd = false;
    /// The wheel has turned since the last frame.
    bool wheelHasTurned = false;
    /// The person has last scrolled upwards.
    bool goesUp = true;

    std::optional<VisibleMessages> lastVisible;
    SmoothScroll smooth;
    /// The fraction of a pixel that is left over from the last wheel event.
    double wheelRest = 0;
    QBasicTimer preparation;
    /// Checks whether the mouse button has been released that kept the list from following its end.
    QBasicTimer release;
    /// Changes of visible rows that wait for a frame with enough time, because the person is scrolling.
    std::deque<std::function<void()>> postponed;
    QMetaObject::Connection focusChange;
    RunningTask settling;
    TaskScope scope;
};
