#include "VynCLI.h"

#include "Files.h"
#include "RunningProgram.h"
#include "Translated.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

namespace {

bool isExecutable(const QString& path) {
    const QFileInfo file(path);
    return file.isFile() && file.isExecutable();
}

} // namespace

QString VynCLI::Failure::description() const {
    switch (kind) {
    case Kind::missing:
        return translated("Install Vyn CLI to use this computer.");
    case Kind::signIn:
        return translated("Sign in to the same account in Vyn CLI, then try again.");
    case Kind::occupied:
        return translated("That workspace already belongs to another Vyn.");
    case Kind::setup:
        return translated("Couldn’t finish setup on this computer.");
    case Kind::install:
        return translated("Couldn’t install Vyn CLI. Try again.");
    }
    return {};
}

VynCLI VynCLI::ofThisUser() {
    return {QStandardPaths::isTestModeEnabled() ? Files::applicationSupport() + "/.vyn"
                                                : QDir::homePath() + "/.vyn"};
}

QString VynCLI::localTools() const {
    return home + "/mac-cli";
}

QString VynCLI::executable() const {
    const auto own = home + "/bin/vyn";
    return isExecutable(own) ? own : localTools() + "/node_modules/@vynos/vyn-cli/bin/vyn.js";
}

bool VynCLI::installed() const {
    return isExecutable(executable());
}

ProgramCall VynCLI::call(Command command) const {
    auto environment = QProcessEnvironment::systemEnvironment();
    for (const auto& name : environment.keys())
        if (name.startsWith("VYN_"))
            environment.remove(name);
    // The Node.js that was installed with the tool comes before any other.
    const auto own = executable().startsWith(localTools() + '/') ? localTools() + "/bin:" : QString();
    environment.insert("PATH", own + home + "/bin:/opt/homebrew/bin:/usr/local/bin:/usr/bin:/bin:/usr/sbin");
    environment.insert("HOME", QFileInfo(home).path());
    // Node.js only trusts its own list of certificate authorities, so add those of this computer.
    const auto authorities = QStringLiteral("/etc/ssl/certs/ca-certificates.crt");
    if (!environment.contains("NODE_EXTRA_CA_CERTS") && QFileInfo::exists(authorities))
        environment.insert("NODE_EXTRA_CA_CERTS", authorities);
    if (!command.loginDefault.isEmpty())
        environment.insert("VYN_AGENT_DEFAULT", command.loginDefault);
    return {.program = command.tool.isEmpty() ? executable() : command.tool,
            .arguments = std::move(command.arguments),
            .folder = home,
            .environment = std::move(environment),
            .timeout = command.timeout,
            .detached = command.detached,
            .keeps = std::move(command.keeps)};
}

Task<QByteArray> VynCLI::run(VynCLI cli, Command command) {
    try {
        co_return co_await runProgram(cli.call(std::move(command)));
    } catch (const ProgramFailure& failure) {
        const bool missing = failure.reason == ProgramFailure::Reason::notStarted;
        throw Failure(missing ? Failure::Kind::missing : Failure::Kind::setup);
    }
}
