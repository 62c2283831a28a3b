#pragma once

#include <QSize>
#include <initializer_list>
#include <span>

// What is said between a `ConfinedPicture` and the program that reads it, `page/picture.cpp`.

/// Comes with the file when it is about another one than before.
struct PictureQuestion {
    enum What : qint32 { size, count, picture, nextFrame };
    What what = size;
    /// For a picture: it is as large as it takes to fit into this, or to fill it. None for its own size.
    QSize room;
    qint32 fills = false;
};

/// The pixels of a picture stand in the file that came with the connection, four bytes each.
struct PictureAnswer {
    QSize size;
    qint32 isClear = false;
    /// How many pictures there are, or for how many milliseconds this one is shown.
    qint32 number = 0;
};

/// False when the other side has gone.
bool sendWith(std::initializer_list<int> files, int connection, const void* message, size_t size);
/// Files that didn't come are -1.
bool receiveWith(std::span<int> files, int connection, void* message, size_t size);
