#pragma once

#include "PictureMessages.h"

#include <QImage>

/// The file of a picture or video, decoded by a program that has no access to anything of the person's, and
/// only so much time and memory: where a file takes more, there is no answer. That program starts with the
/// first one. For one thread at a time.
class ConfinedPicture {
public:
    enum class Kind { picture, video };
    /// The file has to stay open.
    explicit ConfinedPicture(int file, Kind kind = Kind::picture);
    ~ConfinedPicture();
    ConfinedPicture(const ConfinedPicture&) = delete;

    /// Starts what reads pictures, so that the first ones needn't wait for it.
    static void prepare();

    /// Empty when there is none.
    PictureAnswer ask(const PictureQuestion& question);
    /// Null when there is none.
    QImage read(const PictureQuestion& question, PictureAnswer& answer);

    /// Reads one picture after the other.
    struct Reader {
        int connection = -1;
        /// Where it puts the pixels.
        int pixels = -1;
    };

private:
    int file;
    const Kind kind;
    const Reader reader;
    bool hasFailed = false;
};
