#pragma once

#include "Observed.h"
#include "PictureCache.h"

#include <QQuickItem>

/// Shows a picture from the web or from a file. Draws nothing while it is loading, or if that has failed.
class LoadedPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// The picture's address on the web. Only https is loaded.
    OBSERVED(QString, source)
    /// The path of a file, instead of `source`.
    OBSERVED(QString, file)
    OBSERVED(qreal, radius)
    /// Draws a background behind a transparent picture that makes its content visible.
    OBSERVED(bool, hasBackground)
    /// Plays animated pictures while they are visible.
    OBSERVED(bool, moves)
    DERIVED(bool, loaded)
    /// The picture is already on the disk, so it will appear in a moment.
    DERIVED(bool, near)
    DERIVED(bool, failed)

public:
    explicit LoadedPicture(QQuickItem* parent = nullptr);
    ~LoadedPicture() override;
    /// The picture as it is drawn, or null until it has been loaded.
    const QImage& shown() const { return picture; }

protected:
    // Subclasses override these functions to get their pictures from elsewhere.
    virtual bool isSet() const;
    /// Returns the picture if it is in memory. See `PictureCache::cached`.
    virtual QImage cached(const PictureForm& form) const;
    /// Loads the picture, or throws.
    virtual Task<QImage> read(PictureForm form);
    /// Returns the path of the loaded picture's file, which may be an animation.
    virtual Task<QString> moving();
    /// To be called when the item has to show another picture.
    void load();
    /// Waits until the window has drawn a frame.
    Task<> nextFrame() const;
    Task<> waitUntilVisible() const;

    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    std::optional<QUrl> url() const;
    bool isOnDisk() const;
    void show(const QImage& image);
    Task<> fetch(PictureForm form);
    Task<bool> needsRetryAfterLoading(PictureForm form);
    Task<> play(QString path, PictureForm form);
    bool isSeen() const;

    QImage picture;
    RunningTask loading;
    TaskScope scope;
};
