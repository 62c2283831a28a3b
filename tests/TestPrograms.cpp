#include "TestPrograms.h"

#include "Files.h"

#include <QFile>
#include <QTemporaryDir>

namespace {

const QTemporaryDir& home() {
    static const QTemporaryDir folder;
    return folder;
}

QString notes() {
    return home().filePath("opened");
}

} // namespace

void TestPrograms::install() {
    const auto program = home().filePath("open");
    Files::write(program, "#!/bin/sh\nprintf '%s\\n' \"$@\" >>\"${0%/*}/opened\"\n");
    QFile::setPermissions(program, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    Files::makeFolder(home().filePath("applications"));
    Files::write(home().filePath("applications/note.desktop"),
                 "[Desktop Entry]\nType=Application\nName=Note\nExec=" + QFile::encodeName(program) +
                     " %f\n");
    QByteArray defaults = "[Default Applications]\n";
    for (const auto* kind : {"x-scheme-handler/http", "x-scheme-handler/https", "x-scheme-handler/mailto",
                             "text/plain", "application/pdf", "inode/directory"})
        defaults += QByteArray(kind) + "=note.desktop\n";
    Files::write(home().filePath("mimeapps.list"), defaults);
    // XDG_CONFIG_HOME contains the user's choice of default programs.
    for (const auto* place : {"XDG_DATA_HOME", "XDG_CONFIG_HOME"})
        qputenv(place, QFile::encodeName(home().path()));
}

QStringList TestPrograms::opened() {
    return QString::fromUtf8(Files::read(notes()).value_or(QByteArray())).split(u'\n', Qt::SkipEmptyParts);
}

void TestPrograms::forget() {
    Files::remove(notes());
}
