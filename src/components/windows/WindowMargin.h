#pragma once

#include "Observed.h"

#include <QAbstractNativeEventFilter>
#include <QRect>
#include <QTimer>

class QQuickWindow;
class QWindow;

/// The transparent margin around a window's content, in which the window draws its own shadow. Desktops only
/// draw shadows for windows whose frame they draw, too. But most of them support such a margin, and ignore it
/// when they place a window. For the program, a window's place is that of its content.
class WindowMargin : public QObject, QAbstractNativeEventFilter {
    Q_OBJECT
public:
    /// The window owns this object.
    explicit WindowMargin(QQuickWindow& window);

    /// Returns the place of the content on the desktop.
    static QRect content(const QWindow& window);
    static void place(QWindow& window, const QRect& content);

    /// Returns the maximum width, or 0 if the desktop supports no margin or draws the shadow itself.
    static int reach();
    /// Sets the width on each side. The content keeps its size, unless the desktop has enlarged the window.
    /// `usual` is the size of the content before that.
    void setWidth(int wanted, const QSize& usual = {});
    /// Returns whether the window has been resized for the margin.
    bool isSettled() const { return width == coming; }
    /// Reports the margin to the desktop, in device pixels.
    void publishMargin();
    /// Gives the content the size of the window without its margin.
    void fit();

    /// The width in the window's current size. Both change together.
    ObservedValue<int> width;
    /// The window is tiled, so there are other windows beside it. Only some desktops report this.
    ObservedValue<bool> tiled;

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

    QQuickWindow& window;
    int coming = 0;
    QTimer timeoutTimer;
};
