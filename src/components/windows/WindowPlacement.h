#pragma once

#include "Observed.h"

#include <QSize>
#include <QTimer>
#include <QWindow>
#include <QtQml/qqmlregistration.h>
#include <optional>

class WindowMargin;

/// How large a window is and how it stands on the desktop, which decides about its frame.
class WindowPlacement : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QWindow*, window)
    /// The smallest size that the content can do with. A smaller screen wins.
    OBSERVED(QSizeF, leastSize)
    /// The size to begin with. When it changes, the window grows or shrinks around its middle.
    OBSERVED(QSizeF, size)
    /// The name under which the person's own size is remembered; empty for none.
    OBSERVED(QString, keptAs)
    /// No second one has that name: it also comes back to the place where it was.
    OBSERVED(bool, only)
    /// The person is busy elsewhere: when it shows itself, the keyboard stays there.
    OBSERVED(bool, quiet)
    /// What the window's screen has for windows, without panels.
    DERIVED(QSize, room)
    /// Not maximised, in full screen or tiled.
    DERIVED(bool, floating)
    /// The desktop has made it as large as the screen: no edge can be dragged.
    DERIVED(bool, fills)
    /// The desktop can be seen through the window's corners.
    DERIVED(bool, translucent)
    /// Of the clear room around it, where the window draws its own shadow.
    DERIVED(int, margin)

public:
    explicit WindowPlacement(QObject* parent = nullptr);
    /// To the front, from wherever it is.
    Q_INVOKABLE void comeForward() const;
    /// Into the middle of the screen that has the pointer.
    Q_INVOKABLE void centre() const;

private:
    void follow(QWindow* window);
    void tellQuiet();
    void followScreen();
    void rescale();
    void measure();
    QSize sizeNow() const;
    void leaveMargin();
    void limit();
    QSize least() const;
    void setLeast(const QSize& size, int around);
    void resize(const QSizeF& wanted);
    void begin();
    void keepSoon();
    void keep();
    bool isCut() const;

    /// Where the person closed it. The desktop forgets.
    std::optional<QPoint> left;
    /// The last size that the program itself has asked for, and where.
    QSize given;
    QRect placed;
    /// Of that place. What is rounded for one size would make the window wander with every other.
    QPointF middle;
    WindowMargin* clear = nullptr;
    /// How large it is when the desktop leaves that to it.
    QSize usual;
    bool rescaling = false;
    qreal scale = 0;
    /// The size that the window has had for a while, or would have if the screen had room for it; none when
    /// the desktop has chosen it.
    std::optional<QSize> steady;
    QMetaObject::Connection screenChange, scaleChange;
    QTimer keeping;
    QPropertyNotifier windowChange, leastSizeChange, sizeChange, nameChange, onlyChange, translucencyChange,
        marginChange, tileChange, quietChange;
};
