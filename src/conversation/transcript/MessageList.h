#pragma once

#include "KeepsSight.h"
#include "KeepsViews.h"
#include "MessageCollection.h"
#include "Observed.h"
#include "ShownRow.h"
#include "SmoothScroll.h"
#include "TranscriptGeometry.h"

#include <QBasicTimer>
#include <deque>
#include <unordered_map>

/// The scrolling list of a chat's messages. Whatever comes, goes, grows or is laid out anew: the message that
/// is being read stays where it is on the screen. Only the wheel, the scroll bar, keys and a new position in
/// the collection move it.
///
/// Its components are the delegates of the rows. Each has `required property TranscriptRow row`, takes the
/// width that it is given and tells its height as `implicitHeight`, at once when something changes: Column
/// and the layouts are late. A delegate serves many rows in turn, and is measured before anybody sees it.
class MessageList : public QQuickItem, public KeepsSight, public KeepsViews {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(MessageCollection, collection)
    /// How much of the list other things cover at its ends. What comes and goes above or below the messages
    /// should cover the list, not push it: then they stay in their place.
    OBSERVED(int, topEdge)
    OBSERVED(int, bottomEdge)
    /// The width to lay the rows out for while the list is on its way to it; 0 for the list's own.
    OBSERVED(int, paneWidth)
    OBSERVED(bool, reducedMotion)

    Q_PROPERTY(QQmlComponent* olderRow MEMBER olderRow)
    Q_PROPERTY(QQmlComponent* unreadMarker MEMBER unreadMarker)
    Q_PROPERTY(QQmlComponent* timeLabel MEMBER timeLabel)
    Q_PROPERTY(QQmlComponent* messageRow MEMBER messageRow)
    Q_PROPERTY(QQmlComponent* sendRow MEMBER sendRow)
    Q_PROPERTY(QQmlComponent* typingRow MEMBER typingRow)

    /// For a scroll bar, as parts of the whole list.
    DERIVED(double, scrollPosition)
    DERIVED(double, visibleShare)
    /// The person is scrolling.
    DERIVED(bool, scrolling)

public:
    explicit MessageList(QQuickItem* parent = nullptr);
    ~MessageList() override;

    /// The person drags the scroll bar.
    Q_INVOKABLE void scrollTo(double position);
    /// The person unfolds something in a row: it grows downwards, even where the list follows its end.
    Q_INVOKABLE void stay();
    void keepSight(int pixels) override;
    bool postpone(std::function<void()> change) override;
    /// Moves no further than it takes to see something in a row. What can't be seen as a whole stays where it
    /// is.
    Q_INVOKABLE void reveal(QQuickItem* item);
    /// Moves as the key does, and tells whether it is one that moves the list.
    Q_INVOKABLE bool turn(int key);

Q_SIGNALS:
    /// The messages in view; whether the end is near; whether the start is, with more history before it.
    /// `revision` is that of the position that the list was given.
    void seen(const QStringList& messages, bool end, bool start, int revision);
    /// The person wants the end of the chat, which isn't the end of what is shown.
    void latestWanted();

private:
    using Span = TranscriptGeometry::Span;
    using Anchor = TranscriptGeometry::Anchor;
    struct Sight {
        QStringList messages;
        bool end = false;
        bool start = false;
        bool operator==(const Sight&) const = default;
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
    void takePosition(bool squeezed);
    void takeRows(const RowFrame& frame);
    void place();
    bool build(TranscriptGeometry::Range range);
    ShownRow& shownRow(int row);
    bool measure(int row, int height);
    /// Where the chat keeps the height of a row, if it does.
    std::optional<TranscriptMeasurements::Shape> storedShape(int row) const;
    void arrange();
    void report();

    // Rows near those in view are made ready while there is time.
    Span near(int reach) const;
    /// How long a step took.
    enum class Step { none, small, large };
    Step prepareNext();
    std::optional<int> nextToBuild() const;
    int heightOutOfSight(int row);
    void putInOrder();

    // The person's scrolling
    void scrollBy(int pixels);
    void scrollSmoothly(int pixels);
    void moved();
    void followHand();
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
    /// What the reader sees, between the edges.
    Span view;
    /// The row that holds the place. The position on the screen follows from it, not the other way round.
    std::optional<Anchor> anchor;
    std::optional<TranscriptPosition> position;
    std::optional<TranscriptPosition::Target> target;
    bool hasNewCollection = true;
    /// The list itself changes its rows.
    bool adjusting = false;
    bool showsEnd = false;
    bool nearEnd = false;
    bool followsEnd = false;
    /// The wheel has turned since the last frame.
    bool turned = false;
    /// Where the person last scrolled to.
    bool goesUp = true;

    std::optional<Sight> lastSight;
    SmoothScroll smooth;
    /// What the wheel turned less than a pixel.
    double wheelRest = 0;
    QBasicTimer preparation;
    /// Runs until the hand lets go that keeps the list from its end.
    QBasicTimer release;
    /// Of rows in sight, while the person scrolls.
    std::deque<std::function<void()>> postponed;
    QMetaObject::Connection focusChange;
    std::vector<QPropertyNotifier> changes;
    RunningTask settling;
    TaskScope scope;
};
