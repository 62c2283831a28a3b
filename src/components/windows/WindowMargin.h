#pragma once

#include <QProperty>
#include <QRect>
#include <QTimer>

class QQuickWindow;
class QWindow;

/// The clear room around a window's content in which its shadow lies. Desktops give a shadow only to windows
/// that they draw the frame of; but most know such room, and place a window without it. For the program a
/// window is where its content is.
class WindowMargin : public QObject {
    Q_OBJECT
public:
    /// Belongs to the window.
    explicit WindowMargin(QQuickWindow& window);

    /// Where the content lies on the desktop.
    static QRect content(const QWindow& window);
    static void place(QWindow& window, const QRect& content);

    /// This desktop knows of such room, and has no other way to a shadow.
    static bool isNeeded();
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

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    QQuickWindow& window;
    int coming = 0;
    QTimer patience;
};
