#pragma once

#include <QScreen>
#include <QWindow>

/// Simulates that the user changes the scale of the screen while the program runs.
void scaleScreen(qreal factor);

/// A second screen beside the first one, with a scale of its own.
class SecondScreen {
public:
    explicit SecondScreen(qreal factor);
    ~SecondScreen();
    SecondScreen(const SecondScreen&) = delete;
    SecondScreen& operator=(const SecondScreen&) = delete;

    QScreen* screen() const;

private:
    class Platform;
    Platform* platform;
};

/// Moves a window to a screen like GNOME, which keeps the number of the window's pixels.
void moveToScreen(QWindow& window, QScreen& screen);
