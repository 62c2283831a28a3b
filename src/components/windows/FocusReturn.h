#pragma once

#include <QPointer>
#include <QQuickItem>
#include <vector>

/// When a popup closes, moves the focus back to the item that had it before, with its focus ring. If that
/// item has been deleted, the items around it get the focus.
class FocusReturn : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QObject* popup MEMBER popup WRITE setPopup REQUIRED)

public:
    using QObject::QObject;
    ~FocusReturn() override;

private:
    void setPopup(QObject* newPopup);
    Q_SLOT void remember();
    Q_SLOT void restore();
    bool isInPopup(const QQuickItem* item) const;

    QPointer<QObject> popup;
    /// The item that had the focus, and the focus scopes around it.
    std::vector<QPointer<QQuickItem>> before;
    bool ring = false;
};
