#include "DesktopEntry.h"

#include "Files.h"
#include "Log.h"

#include <QCoreApplication>
#include <QFile>
#include <QFileInfo>
#include <QProcess>
#include <QRegularExpression>
#include <QStandardPaths>
#include <algorithm>
#include <filesystem>

namespace {

/// Quotes a path for the `Exec` line of a desktop entry.
QString quoted(QString path) {
    path.replace('%', "%%");
    // Don't quote without need, because xdg-open can't read quotes.
    static const QRegularExpression special(R"([\s"'\\><~|&;$*?#()`])");
    if (!path.contains(special))
        return path;
    static const QRegularExpression escaped(R"(([\\"`$]))");
    path.replace(escaped, R"(\\1)");
    // The desktop entry format needs each backslash to be escaped again.
    return '"' + path.replace('\\', R"(\\)") + '"';
}

/// Writes the file if its content has changed, and returns whether it has.
bool renew(const QString& path, const QByteArray& content) {
    if (Files::read(path) == content)
        return false;
    Files::makeFolder(QFileInfo(path).path());
    Files::write(path, content);
    return true;
}

/// Returns a line that makes desktops hide the entry once the program has been deleted.
QString onlyWith(QString program) {
    return "TryExec=" + program.replace('\\', R"(\\)") + '\n';
}

/// An action for files that file managers offer.
struct Offer {
    QString file;
    QString title;
    /// The title in the menu of Thunar's "Send To".
    QString place;
    QString program;
    QString option;
};

void offer(const Offer& offer, const QString& data) {
    const auto head = "[Desktop Entry]\n" + onlyWith(offer.program) + "Type=";
    const auto command = "\nIcon=vyn-os\nExec=" + quoted(offer.program) + offer.option + " %F\n";
    const auto isRunnable = [](const QString& path) {
        QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    };
    renew(data + "/Thunar/sendto/" + offer.file + ".desktop",
          (head + "Application\nName=" + offer.place + command).toUtf8());
    const auto menu = data + "/kio/servicemenus/" + offer.file + ".desktop";
    if (renew(menu, (head +
                     "Service\nMimeType=application/octet-stream;\nActions=share\n\n"
                     "[Desktop Action share]\nName=" +
                     offer.title + command)
                        .toUtf8()))
        isRunnable(menu);
    const auto script = data + "/nautilus/scripts/" + offer.title;
    const auto program = '\'' + QString(offer.program).replace('\'', "'\\''") + '\'';
    // Unlike an entry, a script isn't hidden when the program has been deleted, so it deletes itself. It gets
    // file names without a folder. Other people may have chosen them, and a name that begins with "-" would
    // be an option, even one that loads a library.
    const QString lines = R"(#!/bin/sh
[ -e %1 ] || exec rm -- "$0"
for name; do
    shift
    case $name in /*) ;; *) name=./$name ;; esac
    set -- "$@" "$name"
done
exec %1%2 "$@"
)";
    if (renew(script, lines.arg(program, offer.option).toUtf8()))
        isRunnable(script);
}

/// Returns the types of addresses that the entry declares, such as "x-scheme-handler/…".
QStringList addressTypes(const QString& entry) {
    static const QRegularExpression type("x-scheme-handler/[a-z-]+");
    QStringList types;
    for (const auto& match : type.globalMatch(entry))
        types += match.captured();
    return types;
}

} // namespace

DesktopEntry DesktopEntry::standard() {
    return {QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation),
            QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation)};
}

DesktopEntry::DesktopEntry(QString data, QString configuration, QString name)
    : data(std::move(data))
    , configuration(std::move(configuration))
    , name(std::move(name))
    , isInstalled(this->name == u"vyn-os") {}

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
    // Replace the link by renaming a new one, so that it always exists.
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
        renew(data + "/icons/hicolor/scalable/apps/vyn-os.svg", icon.readAll());
    offerActions();
    const auto types = addressTypes(entry());
    // Browsers ask the desktop's portal, which only knows the programs in this database.
    bool isKnown = !renewEntry() || run("update-desktop-database", {data + "/applications"});
    // The program that was started last opens the addresses: the installed one or a local build.
    if (!opensAddresses(types))
        isKnown = run("xdg-mime", QStringList{"default", name + ".desktop"} + types) && isKnown;
    if (!isKnown)
        Log("Shell").error("Couldn't register the program's addresses with the desktop");
}

QString DesktopEntry::entry() const {
    QFile file(":/vyn-os.desktop");
    if (!file.open(QFile::ReadOnly))
        qFatal("The program was built without its desktop entry.");
    auto text = QString::fromUtf8(file.readAll());
    text.replace("Exec=vyn-os", "Exec=" + quoted(launcher()));
    text.replace("StartupWMClass=vyn-os", onlyWith(launcher()) + "StartupWMClass=" + name);
    if (!isInstalled)
        text.replace("Name=Vyn OS", "Name=Vyn OS (local)");
    return text;
}

bool DesktopEntry::renewEntry() const {
    const auto applications = data + "/applications";
    // Earlier versions wrote this entry for every program, and it would take precedence over that of an
    // installed one.
    const auto earlier = applications + "/vyn-os.desktop";
    const bool isHidden = Files::read(earlier).value_or("").contains("/vyn-os-start");
    if (isHidden)
        Files::remove(earlier);
    if (isInstalled)
        return isHidden;
    return renew(applications + '/' + name + ".desktop", entry().toUtf8()) || isHidden ||
           !QFile::exists(applications + "/mimeinfo.cache");
}

void DesktopEntry::offerActions() const {
    const QString addition = isInstalled ? "" : " (local)";
    // Sharing uses the program itself, because the launcher may start other programs, too.
    offer({.file = name,
           .title = "Share to Vyn OS" + addition,
           .place = "Vyn OS" + addition,
           .program = QCoreApplication::applicationFilePath(),
           .option = " --share"},
          data);
    offer({.file = name + "-ask",
           .title = "Ask Vyn" + addition,
           .place = "Ask Vyn" + addition,
           .program = launcher(),
           .option = " --ask"},
          data);
}

bool DesktopEntry::opensAddresses(const QStringList& types) const {
    const auto chosen = Files::read(configuration + "/mimeapps.list").value_or("").split('\n');
    return std::ranges::all_of(types, [&](const QString& type) {
        return chosen.contains((type + '=' + name + ".desktop").toUtf8());
    });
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
    // The desktop's settings turn autostart off with one of these lines.
    static const QRegularExpression off("^(Hidden=true|X-GNOME-Autostart-enabled=false)\\s*$",
                                        QRegularExpression::MultilineOption);
    return content && !off.match(QString::fromUtf8(*content)).hasMatch();
}

void DesktopEntry::setStartsAtLogin(bool starts) const {
    if (!starts)
        return Files::remove(loginFile());
    linkLauncher();
    auto start = entry().section("Actions=", 0, 0);
    renew(loginFile(), start.replace(" %U", " --hidden").toUtf8());
}
