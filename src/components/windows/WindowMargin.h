#pragma once

#include <QAbstractNativeEventFilter>
#include <QProperty>
#include <QRect>
#include <QTimer>

class QQuickWindow;
class QWindow;

/// The clear room around a window's content in which its shadow lies. Desktops give a shadow only to windows
/// that they draw the frame of; but most know such room, and place a window without it. For the program a
/// window is where its content is.
class WindowMargin : public QObject, QAbstractNativeEventFilter {
    Q_OBJECT
public:
    /// Belongs to the window.
    explicit WindowMargin(QQuickWindow& window);

    /// Where the content lies on the desktop.
    static QRect content(const QWindow& window);
    static void place(QWindow& window, const QRect& content);

    /// How wide it is at the most. 0 where the desktop knows no such room, or has another way to a shadow.
    static int reach();
    /// On each side. The content keeps its size, or takes that of a window which the desktop makes large.
    /// `usual` is how large that was before the desktop made the window large.
    void setWidth(int wanted, const QSize& usual = {});
    /// The window has the size that it needs for the margin.
    bool isSettled() const { return width == coming; }
    /// Lets the desktop know of it, in its own pixels.
    void tell();
    /// Gives the content the size that the window has.
    void fit();

    /// Of the room that the window has now: it changes together with its size.
    QProperty<int> width;
    /// The desktop has put the window against an edge of the screen: what lies beside it belongs to others.
    /// Only some tell.
    QProperty<bool> tiled;

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    bool nativeEventFilter(const QByteArray& type, void* message, qintptr* result) override;

    QQuickWindow& window;
    int coming = 0;
    QTimer patience;
};
