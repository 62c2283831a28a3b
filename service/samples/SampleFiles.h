#pragma once

#include "World.h"

namespace service {

/// The files of `samples/`, kept in the world when they are first used.
class SampleFiles {
public:
    explicit SampleFiles(World& world)
        : world(world) {}

    /// By its path there, such as "photos/lake.webp".
    const Media& operator[](const QString& path);
    static QByteArray read(const QString& path);

private:
    World& world;
    /// Media ids by path.
    std::map<QString, QString> kept;
};

} // namespace service
