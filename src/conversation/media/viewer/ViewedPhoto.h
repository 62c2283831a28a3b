#pragma once

#include "ChatMediaItem.h"
#include "Conversation.h"

#include <QImage>
#include <QVariant>

/// Loads a photo for the viewer: first a preview, then as many pixels as are visible.
class ViewedPhoto : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatMediaItem, media)
    /// The space for the photo at the current zoom, in physical pixels.
    OBSERVED(QSizeF, space)
    /// A QImage; null before there is one.
    DERIVED(QVariant, picture)
    /// The picture is animated, so its view has to read the frames itself.
    DERIVED(bool, moving)
    DERIVED(bool, loaded)
    DERIVED(bool, failed)

public:
    ViewedPhoto();
    ~ViewedPhoto() override;

    /// Loads the photo again, and downloads it again if the file is damaged.
    Q_INVOKABLE void retry();

private:
    std::optional<ChatMediaItem> item() const;
    void begin();
    void follow();
    void refine();
    bool isSharp() const;
    void load(bool again);
    Task<> read(ChatMediaItem photo, QSize bound, bool again);

    /// The size that the picture was scaled down to fit into.
    QSize readFor;
    /// The same for the picture that is being loaded.
    QSize loadingFor;
    /// The address from which the photo couldn't be loaded.
    QUrl refused;
    QMetaObject::Connection renewal;
    QMetaObject::Connection reconnecting;
    RunningTask loading;
    TaskScope scope;
};
