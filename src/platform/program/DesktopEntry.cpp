#include "DesktopEntry.h"

#include "Files.h"
#include "Log.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QProcess>
#include <QRegularExpression>
#include <QStandardPaths>
#include <filesystem>

namespace {

const auto name = QStringLiteral("vyn-os");

/// The entry that an installation would have, for the program where it is.
QString entry(const QString& program) {
    QFile file(":/vyn-os.desktop");
    if (!file.open(QFile::ReadOnly))
        qFatal("The program was built without its desktop entry.");
    return QString::fromUtf8(file.readAll()).replace("Exec=vyn-os", "Exec=" + program);
}

/// A path as a word of a command in such an entry.
QString quoted(QString path) {
    path.replace('%', "%%");
    // xdg-open can't do with quotes; only a home folder with an unusual name needs them.
    static const QRegularExpression special(R"([\s"'\\><~|&;$*?#()`])");
    if (!path.contains(special))
        return path;
    static const QRegularExpression escaped(R"(([\\"`$]))");
    path.replace(escaped, R"(\\1)");
    // The entry itself takes a backslash for more, too.
    return '"' + path.replace('\\', R"(\\)") + '"';
}

/// Whether anything had to be written.
bool renew(const QString& path, const QByteArray& content) {
    if (Files::read(path) == content)
        return false;
    Files::makeFolder(QFileInfo(path).path());
    Files::write(path, content);
    return true;
}

/// Something that this program does with files.
struct Offer {
    QString file;
    QString title;
    /// Among the places to send files to.
    QString place;
    QString program;
    QString option;
};

/// Has the file managers of the larger desktops offer it.
void offer(const Offer& offer, const QString& data) {
    const auto command = "\nIcon=" + name + "\nExec=" + quoted(offer.program) + offer.option + " %F\n";
    const auto isRunnable = [](const QString& path) {
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    };
    renew(data + "/Thunar/sendto/" + offer.file + ".desktop",
          ("[Desktop Entry]\nType=Application\nName=" + offer.place + command).toUtf8());
    const auto menu = data + "/kio/servicemenus/" + offer.file + ".desktop";
    if (renew(menu, ("[Desktop Entry]\nType=Service\nMimeType=application/octet-stream;\nActions=share\n\n"
                     "[Desktop Action share]\nName=" +
                     offer.title + command)
                        .toUtf8()))
        isRunnable(menu);
    const auto script = data + "/nautilus/scripts/" + offer.title;
    const auto program = QString(offer.program).replace('\'', "'\\''");
    if (renew(script, ("#!/bin/sh\nexec '" + program + '\'' + offer.option + " \"$@\"\n").toUtf8()))
        isRunnable(script);
}

/// The kinds of addresses that the entry names.
QStringList addressTypes(const QByteArray& entry) {
    static const QRegularExpression type("x-scheme-handler/[a-z-]+");
    QStringList types;
    for (const auto& match : type.globalMatch(QString::fromUtf8(entry)))
        types += match.captured();
    return types;
}

} // namespace

DesktopEntry DesktopEntry::standard() {
    return {QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation),
            QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation)};
}

DesktopEntry::DesktopEntry(QString data, QString configuration)
    : data(std::move(data))
    , configuration(std::move(configuration)) {}

QString DesktopEntry::launcher() const {
    return data + "/" + name + "-start";
}

void DesktopEntry::linkLauncher() const {
    const auto program = qEnvironmentVariable("VYN_LAUNCHER", QCoreApplication::applicationFilePath());
    const auto link = QFile::encodeName(launcher()).toStdString();
    std::error_code error;
    if (std::filesystem::read_symlink(link, error) == QFile::encodeName(program).toStdString())
        return;
    Files::makeFolder(data);
    // There is one at every moment.
    std::filesystem::remove(link + "~", error);
    std::filesystem::create_symlink(QFile::encodeName(program).toStdString(), link + "~", error);
    if (!error)
        std::filesystem::rename(link + "~", link, error);
    if (error)
        throw FileFailure(launcher(), error.value());
}

void DesktopEntry::install() const {
    linkLauncher();
    QFile icon(":/icon.svg");
    if (icon.open(QFile::ReadOnly))
        renew(data + "/icons/hicolor/scalable/apps/" + name + ".svg", icon.readAll());
    // The program itself: what it is started by may have to begin more.
    offer({.file = name,
           .title = "Share to Vyn OS",
           .place = "Vyn OS",
           .program = QCoreApplication::applicationFilePath(),
           .option = " --share"},
          data);
    offer({.file = name + "-ask",
           .title = "Ask Vyn",
           .place = "Ask Vyn",
           .program = launcher(),
           .option = " --ask"},
          data);
    const auto applications = data + "/applications";
    const auto file = name + ".desktop";
    const auto content = entry(quoted(launcher())).toUtf8();
    const bool isNew = renew(applications + '/' + file, content);
    // Browsers ask the desktop's portal, which knows only the programs in this list.
    const bool isListed = !isNew && QFile::exists(applications + "/mimeinfo.cache");
    if ((!isListed && !run("update-desktop-database", {applications})) ||
        (isNew && !run("xdg-mime", QStringList{"default", file} + addressTypes(content))))
        Log("Shell").error("The desktop does not learn which addresses the program opens");
}

bool DesktopEntry::run(const QString& program, const QStringList& arguments) const {
    QProcess process;
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert("XDG_DATA_HOME", data);
    environment.insert("XDG_CONFIG_HOME", configuration);
    process.setProcessEnvironment(environment);
    process.start(program, arguments);
    return process.waitForFinished() && process.exitCode() == 0;
}

QString DesktopEntry::loginFile() const {
    return configuration + "/autostart/" + name + ".desktop";
}

bool DesktopEntry::startsAtLogin() const {
    const auto content = Files::read(loginFile());
    // The desktop's own settings switch it off like this.
    static const QRegularExpression off("^(Hidden=true|X-GNOME-Autostart-enabled=false)\\s*$",
                                        QRegularExpression::MultilineOption);
    return content && !off.match(QString::fromUtf8(*content)).hasMatch();
}

void DesktopEntry::setStartsAtLogin(bool starts) const {
    if (!starts)
        return Files::remove(loginFile());
    linkLauncher();
    const auto start = entry(quoted(launcher())).section("Actions=", 0, 0);
    renew(loginFile(), QString(start).replace(" %U", " --hidden").toUtf8());
}
