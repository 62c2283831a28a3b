#pragma once

#include "PictureMessages.h"

#include <QImage>

/// The file of a picture, decoded by a program that has no access to anything of the person's, and only so
/// much time and memory: where a file takes more, there is no answer. That program starts with the first
/// picture. For one thread at a time.
class ConfinedPicture {
public:
    /// The file has to stay open.
    explicit ConfinedPicture(int file);
    ~ConfinedPicture();
    ConfinedPicture(const ConfinedPicture&) = delete;

    /// Empty when there is none.
    PictureAnswer ask(const PictureQuestion& question);
    /// Null when there is none. `number` gets that of the answer.
    QImage read(const PictureQuestion& question, int* number = nullptr);

    /// Reads one picture after the other.
    struct Reader {
        int connection = -1;
        /// Where it puts the pixels.
        int pixels = -1;
    };

private:
    int file;
    Reader reader;
    bool hasFailed = false;
};
