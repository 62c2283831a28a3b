#pragma once

#include <QSize>
#include <initializer_list>
#include <span>

// What is said between a `ConfinedPicture` and the program that reads it, `page/picture.cpp`.

/// Phones make 48 million pixels, and some cameras more.
constexpr qint64 mostPicturePixels = 75'000'000;

/// Comes with the file when it is about another one than before. After the last one about a file comes
/// `none`, which has no answer: a file that stays open keeps its place on the disk, and its drive from being
/// taken out.
struct PictureQuestion {
    enum What : qint32 { none, size, count, picture, nextFrame, still, sound, soundStart };
    What what = size;
    /// For a picture: it is as large as it takes to fit into this, or to fill it. None for its own size.
    QSize room;
    qint32 fills = false;
};

/// The pixels of a picture stand in the file that came with the connection, four bytes each.
struct PictureAnswer {
    /// Of the picture that was asked for, and of that in the file.
    QSize size, whole;
    qint32 isClear = false;
    /// How many pictures there are, or for how many milliseconds this one, its video or the sound lasts.
    qint32 number = 0;
};

/// False when the other side has gone.
bool sendWith(std::initializer_list<int> files, int connection, const void* message, size_t size);
/// Files that didn't come are -1.
bool receiveWith(std::span<int> files, int connection, void* message, size_t size);
