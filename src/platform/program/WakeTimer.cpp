#include "WakeTimer.h"

#include "Files.h"
#include "Installation.h"
#include "Log.h"

#include <QProcess>

namespace {

const auto timer = desktopName + "-wake.timer";
const auto service = desktopName + "-wake.service";

constexpr auto timerText = R"([Unit]
Description=Starts Vyn OS for what it has to tell next

[Timer]
OnCalendar=%1 UTC
AccuracySec=1s
Persistent=true

[Install]
WantedBy=timers.target
)";

// Early in a login, there is no display yet. The check fails then, and systemd tries again.
constexpr auto serviceText = R"([Unit]
Description=Vyn OS
StartLimitIntervalSec=10min
StartLimitBurst=30

[Service]
ExecStartPre=/usr/bin/test -n "${WAYLAND_DISPLAY}${DISPLAY}"
ExecStart="%1" --hidden
Restart=on-failure
RestartSec=5
)";

QString escaped(QString path) {
    return path.replace('\\', R"(\\)").replace('"', R"(\")").replace('%', "%%").replace('$', "$$");
}

void runSystemctl(const QStringList& arguments) {
    QProcess process;
    process.setStandardErrorFile(QProcess::nullDevice());
    process.setStandardOutputFile(QProcess::nullDevice());
    process.start("systemctl", QStringList("--user") + arguments);
    if (!process.waitForFinished(10'000) || process.exitCode() != 0)
        Log("Reminders").info("Couldn't set the system timer: %1 failed", arguments.first());
}

void begin(const QString& folder, const QDateTime& date, const QString& launcher) {
    const auto wanted = QString(timerText).arg(date.toUTC().toString("yyyy-MM-dd HH:mm:ss")).toUtf8();
    // The previous run has already set this timer.
    if (Files::read(folder + timer) == wanted)
        return;
    Files::makeFolder(folder);
    Files::write(folder + service, QString(serviceText).arg(escaped(launcher)).toUtf8());
    Files::write(folder + timer, wanted);
    runSystemctl({"daemon-reload"});
    runSystemctl({"enable", timer});
    runSystemctl({"restart", timer});
}

void end(const QString& folder) {
    if (!Files::read(folder + timer))
        return;
    runSystemctl({"disable", "--now", timer});
    Files::remove(folder + timer);
    Files::remove(folder + service);
    runSystemctl({"daemon-reload"});
}

} // namespace

WakeTimer::WakeTimer(QString configuration, QString launcher)
    : folder(std::move(configuration) + "/systemd/user/")
    , launcher(std::move(launcher)) {}

void WakeTimer::set(std::optional<QDateTime> date) {
    worker.post([folder = folder, launcher = launcher, date] {
        try {
            if (date)
                begin(folder, *date, launcher);
            else
                end(folder);
        } catch (const FileFailure& failure) {
            Log("Reminders").error("Couldn't set the system timer. Error %1", failure.code());
        }
    });
}
