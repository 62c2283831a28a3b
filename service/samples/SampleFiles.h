#pragma once

#include "World.h"

namespace service {

/// The files in `samples/`. They are added to the service's media on first use.
class SampleFiles {
public:
    explicit SampleFiles(World& world)
        : world(world) {}

    /// Returns the file with this path in `samples/`, such as "photos/lake.webp".
    const Media& operator[](const QString& path);
    static QByteArray read(const QString& path);

private:
    World& world;
    /// Media ids by path.
    std::map<QString, QString> kept;
};

} // namespace service
