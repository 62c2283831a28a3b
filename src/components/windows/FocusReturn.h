#pragma once

#include <QPointer>
#include <QQuickItem>
#include <vector>

/// Gives the keyboard back to where it was before a popup opened, with the focus ring if it had one there.
/// Has that gone meanwhile, as a text does that is no longer pointed at, what held it gets the keys.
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
    bool holds(const QQuickItem* item) const;

    QPointer<QObject> popup;
    /// Where the keyboard was, and the scopes around that.
    std::vector<QPointer<QQuickItem>> before;
    bool ring = false;
};
