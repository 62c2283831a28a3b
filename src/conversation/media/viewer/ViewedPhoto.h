#pragma once

#include "ChatMediaItem.h"
#include "Conversation.h"

#include <QImage>
#include <QVariant>

/// A photo in the viewer: its small picture at once, then as many of its pixels as can be seen.
class ViewedPhoto : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// A `ChatMediaItem`.
    OBSERVED(QVariant, media)
    /// What it fills on the screen now, in pixels.
    OBSERVED(QSizeF, space)
    /// A QImage; null before there is one.
    DERIVED(QVariant, picture)
    /// The picture moves: what shows it reads the frames itself.
    DERIVED(bool, moving)
    DERIVED(bool, loaded)
    DERIVED(bool, failed)

public:
    ViewedPhoto();
    ~ViewedPhoto() override;

    /// Loads it once more. A damaged file is fetched anew.
    Q_INVOKABLE void retry();

private:
    std::optional<ChatMediaItem> item() const;
    void begin();
    void follow();
    void refine();
    bool isSharp() const;
    void load(bool again);
    Task<> read(ChatMediaItem photo, QSize bound, bool again);

    /// What the picture was made to fit into.
    QSize readFor;
    /// The same for the one on its way.
    QSize loadingFor;
    /// Where it could not be loaded from.
    QUrl refused;
    QMetaObject::Connection renewal;
    RunningTask loading;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
