#pragma once

#include "Observed.h"
#include "PictureCache.h"

#include <QQuickItem>

/// A picture from the web, or of a file, that fills the item. Nothing is drawn before it has come, or when it
/// can't be had.
class LoadedPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// Its address in the web. Only secure ones are loaded.
    OBSERVED(QString, source)
    /// The path of a file instead.
    OBSERVED(QString, file)
    OBSERVED(qreal, radius)
    /// What is transparent in it gets a ground that shows the rest.
    OBSERVED(bool, grounded)
    /// A moving picture moves, while it is seen.
    OBSERVED(bool, moves)
    DERIVED(bool, loaded)
    /// It lies on the disk, and is here in a moment.
    DERIVED(bool, near)
    /// It can't be had.
    DERIVED(bool, failed)

public:
    explicit LoadedPicture(QQuickItem* parent = nullptr);
    ~LoadedPicture() override;
    /// As it is drawn; null before it has come.
    const QImage& shown() const { return picture; }

protected:
    // What the item shows, for those that have their pictures from elsewhere.
    virtual bool isSet() const;
    /// What is in memory, as in `PictureCache`.
    virtual QImage held(const PictureForm& form) const;
    /// Throws when it can't be had.
    virtual Task<QImage> read(PictureForm form);
    /// The file of a picture that has been read and may be a moving one.
    virtual Task<QString> moving();
    /// To be called when that is another one.
    void load();
    /// The window has painted.
    Task<> nextFrame() const;
    Task<> untilSeen() const;

    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    std::optional<QUrl> url() const;
    bool isOnDisk() const;
    void show(const QImage& image);
    Task<> fetch(PictureForm form);
    Task<bool> isCutOff(PictureForm form);
    Task<> play(QString path, PictureForm form);
    bool isSeen() const;

    QImage picture;
    std::vector<QPropertyNotifier> changes;
    RunningTask loading;
    TaskScope scope;
};
