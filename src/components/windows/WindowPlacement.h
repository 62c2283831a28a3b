#pragma once

#include "Observed.h"

#include <QSize>
#include <QTimer>
#include <QWindow>
#include <QtQml/qqmlregistration.h>
#include <optional>

class WindowMargin;

/// Determines the size and position of a window, and provides what its frame depends on.
class WindowPlacement : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QWindow*, window)
    /// The minimum size of the content, unless the screen is smaller.
    OBSERVED(QSizeF, minimumContentSize)
    /// The initial size. When it changes, the window is resized around its centre.
    OBSERVED(QSizeF, size)
    /// The name under which the person's own size is saved, or empty.
    OBSERVED(QString, settingsKey)
    /// There is only one window with this name, so its position is saved, too.
    OBSERVED(bool, only)
    /// The person is busy elsewhere, so the window doesn't take the focus when it appears.
    OBSERVED(bool, showsWithoutActivating)
    /// The size that is available on the window's screen, without panels.
    DERIVED(QSize, room)
    /// Not maximised, in full screen or tiled.
    DERIVED(bool, floating)
    /// The desktop has enlarged the window to the whole screen, so its edges can't be dragged.
    DERIVED(bool, fills)
    /// Transparent parts of the window show the desktop.
    DERIVED(bool, translucent)
    /// The width of the transparent margin in which the window draws its own shadow.
    DERIVED(int, margin)

public:
    explicit WindowPlacement(QObject* parent = nullptr);
    /// Shows the window and brings it to the front, even if it is minimised or on another workspace.
    Q_INVOKABLE void bringToFront() const;
    /// Moves the window to the centre of the screen that has the mouse pointer.
    Q_INVOKABLE void centre() const;

private:
    void follow(QWindow* window);
    void applyActivation();
    void followScreen();
    bool redrawForScale();
    void rescale();
    void finishMove();
    void updateLimits();
    void restoreSize(const QSizeF& size, const QPointF& around);
    void measure();
    QSize sizeNow() const;
    void updateMargin();
    void limit();
    QSize minimumSize() const;
    void setMinimumSizes(const QSize& size, int around);
    void resize(const QSizeF& wanted);
    void begin();
    void saveGeometrySoon();
    void saveGeometry();
    bool isCut() const;

    /// The position at which the window was closed, because the desktop doesn't remember it.
    std::optional<QPoint> left;
    /// The last size that the program itself has requested, and the place of the window after that.
    QSize requestedSize;
    QRect placed;
    /// The exact centre of `placed`. If it was rounded, each resize would move the window a little.
    QPointF middle;
    WindowMargin* clear = nullptr;
    /// The size of the window when the desktop doesn't determine it.
    QSize usual;
    bool rescaling = false;
    qreal scale = 0;
    /// The scale to which `usual` belongs.
    qreal usualScale = 0;
    /// The size that the window has had for a while, or would have if the screen was large enough. Empty if
    /// the desktop determines the size.
    std::optional<QSize> lastNormalSize;
    QMetaObject::Connection screenChange, scaleChange;
    QTimer keeping;
    /// Runs until the window rests on a screen with another scale.
    QTimer moving;
};
