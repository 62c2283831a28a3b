#pragma once

#include <QImage>
#include <QQuickItem>
#include <QVariant>

/// A picture that is in memory, drawn as large as the item.
class ShownPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// A QImage, which QML has no name for.
    Q_PROPERTY(QVariant picture READ picture WRITE show NOTIFY pictureChanged)

public:
    explicit ShownPicture(QQuickItem* parent = nullptr);
    ~ShownPicture() override;

    QVariant picture() const { return image; }
    void show(const QVariant& picture);

Q_SIGNALS:
    void pictureChanged();

protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

private:
    QImage image;
};
