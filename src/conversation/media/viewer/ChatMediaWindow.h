#pragma once

#include "ChatMediaItem.h"
#include "Observed.h"
#include "PhotoZoom.h"
#include "Session.h"

#include <QPointer>
#include <QVariant>

class Conversation;
class HistoryPassage;
class PhotoSources;
class QQuickWindow;
class TranscriptState;

/// The one window of a session in which photos and videos are seen in full. It shows one at a time, and pages
/// through all that are loaded of their chat.
class ChatMediaWindow : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    /// One or none: the `room`, the `media` as a `ChatMediaItem` with its `name`, and whether it is a
    /// `video`. Another entry stands for another item.
    DERIVED(QVariantList, pages)
    /// Where it is in the web now; empty when it is nowhere.
    DERIVED(QString, original)
    /// Its place among all that can be paged through.
    DERIVED(int, index)
    DERIVED(int, count)
    DERIVED(bool, fullScreen)
    /// In full screen they hide when nothing moves.
    DERIVED(bool, controlsVisible)

public:
    explicit ChatMediaWindow(Session session);
    ~ChatMediaWindow() override;
    void end() override;

    /// Shows it, from where it is seen now.
    void open(const ChatMediaItem& next, PhotoSources& sources);
    /// To the next item or, with -1, to the one before.
    Q_INVOKABLE void move(int step);
    Q_INVOKABLE void showInChat();
    Q_INVOKABLE void toggleFullScreen();
    Q_INVOKABLE void showControls();
    /// At once, without a flight.
    Q_INVOKABLE void close();
    /// The photo goes back to its place in the chat.
    Q_INVOKABLE void leave();

    QQuickWindow* shownWindow() const { return window; }

private:
    void bind(PhotoSources& sources);
    bool makeWindow(const PhotoSources& sources);
    void show(const ChatMediaItem& next);
    void follow();
    /// Without a corner it goes into the middle of the screen.
    void fit(const QSizeF& size, std::optional<QPoint> corner);
    /// The window's upper left corner.
    QPoint corner() const;
    void moved();
    QSizeF sizeOf(const ChatMediaItem& media) const;
    void stateChanged();
    /// The window has closed.
    void finish();
    /// Gives the photo that the chat now shows.
    std::optional<ChatMediaItem> returnToChat();
    void flyIn(const ChatMediaItem& photo);
    QImage pictureOf(const ChatMediaItem& photo) const;
    void flyBack(const ChatMediaItem& photo);
    void reveal(const QString& message);
    Task<> prepareNeighbors();

    QPointer<QQuickWindow> window;
    std::shared_ptr<Conversation> room;
    std::optional<ChatMediaItem> item;
    QPointer<PhotoSources> origin;
    /// The screen of the chat, and its window. They can outlast the sheet from which a photo was opened.
    QPointer<TranscriptState> timeline;
    QPointer<QQuickWindow> behind;
    /// They stay open, and their photos with them.
    std::vector<std::shared_ptr<HistoryPassage>> passages;
    /// For when the window has its own size again.
    std::optional<QSizeF> pendingSize;
    /// Where that was. The desktop makes a window large before it says so.
    std::optional<QPoint> ownCorner;
    PhotoZoom zoom;
    QMetaObject::Connection changes;
    QMetaObject::Connection resets;
    RunningTask hiding;
    RunningTask preparing;
};
