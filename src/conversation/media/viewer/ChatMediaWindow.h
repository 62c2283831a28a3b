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

/// The media viewer of a session. Its window shows one photo or video, and pages through all that are loaded
/// in the chat.
class ChatMediaWindow : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the session.")
    /// The current item, or empty: its `conversation`, its `media` (a `ChatMediaItem`), its `name`, and
    /// whether it is a `video`. This is a list, so that a Repeater creates a new view for each item.
    DERIVED(QVariantList, pages)
    /// The web address of the item, or empty.
    DERIVED(QString, original)
    /// The index of the item among those that the viewer pages through.
    DERIVED(int, index)
    DERIVED(int, count)
    DERIVED(bool, fullScreen)
    /// In full screen, the controls hide when the mouse doesn't move.
    DERIVED(bool, controlsVisible)

public:
    explicit ChatMediaWindow(Session session);
    ~ChatMediaWindow() override;
    void end() override;

    /// Opens the item, with an animation from its place in the chat.
    void open(const ChatMediaItem& next, PhotoSources& sources);
    /// Shows the next item or, with -1, the previous one.
    Q_INVOKABLE void move(int step);
    Q_INVOKABLE void showInChat();
    Q_INVOKABLE void toggleFullScreen();
    Q_INVOKABLE void showControls();
    /// Closes the window immediately, without an animation.
    Q_INVOKABLE void close();
    /// Closes the window, and moves the photo back to its place in the chat.
    Q_INVOKABLE void leave();

    QQuickWindow* shownWindow() const { return window; }

private:
    void bind(PhotoSources& sources);
    bool makeWindow(const PhotoSources& sources);
    void show(const ChatMediaItem& next);
    void follow();
    /// Resizes the window for its media. Without a corner, the window is centred on the screen.
    void fit(const QSizeF& size, std::optional<QPoint> corner);
    /// The window's upper left corner.
    QPoint corner() const;
    void moved();
    QSizeF sizeOf(const ChatMediaItem& media) const;
    void stateChanged();
    /// Called when the window has closed.
    void finish();
    /// Makes the chat show the current photo, and returns it. Returns nothing for videos.
    std::optional<ChatMediaItem> returnToChat();
    void flyIn(const ChatMediaItem& photo);
    QImage pictureOf(const ChatMediaItem& photo) const;
    void flyBack(const ChatMediaItem& photo);
    void reveal(const QString& message);
    Task<> prepareNeighbors();

    QPointer<QQuickWindow> window;
    std::shared_ptr<Conversation> conversation;
    std::optional<ChatMediaItem> item;
    QPointer<PhotoSources> origin;
    /// The state of the chat's view, and its window. They can exist longer than the sheet that has opened the
    /// photo.
    QPointer<TranscriptState> timeline;
    QPointer<QQuickWindow> windowBehind;
    /// Keeps the older history loaded, so that its photos stay available.
    std::vector<std::shared_ptr<HistoryPassage>> passages;
    /// The size for the window when it is no longer maximized or in full screen.
    std::optional<QSizeF> pendingSize;
    /// The window's corner at its normal size. The desktop enlarges a window before it reports the new state.
    std::optional<QPoint> ownCorner;
    PhotoZoom zoom;
    QMetaObject::Connection changes;
    QMetaObject::Connection resets;
    RunningTask hiding;
    RunningTask preparing;
};
