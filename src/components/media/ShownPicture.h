#pragma once

#include <QImage>
#include <QQuickItem>
#include <QVariant>

/// Shows a picture from memory, as large as the item.
class ShownPicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// A `QImage`, for which QML has no type.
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
