#include "TestTool.h"

#include "Files.h"
#include "Hosts.h"
#include "Json.h"

#include <QFile>
#include <QThreadPool>
#include <ranges>

namespace {

QString quoted(QString text) {
    return '\'' + text.replace("'", "'\\''") + '\'';
}

} // namespace

TestTool::TestTool()
    : machine(QUuid::createUuid().toString(QUuid::WithoutBraces)) {
    Files::remove(cli.home);
    Files::makeFolder(cli.home + "/bin");
    Files::write(cli.home + "/client-id", "vyn-cli-" + machine.toUtf8() + '\n');
    write();
}

TestTool::~TestTool() {
    // A failed installation may still be cleaning up in another thread.
    QThreadPool::globalInstance()->waitForDone();
    Files::remove(cli.home);
}

void TestTool::answer(const QString& command, const QJsonObject& answer) {
    runScript(command, "printf %s " + quoted(QString::fromUtf8(compactJson(answer))));
}

void TestTool::runScript(const QString& command, const QString& script) {
    std::erase_if(commands, [&](const auto& known) { return known.first == command; });
    commands.push_back({command, script});
    write();
}

void TestTool::signIn(const QString& account) {
    const QJsonObject login{{"account", QJsonObject{{"name", "NAME"}}},
                            {"user", QJsonObject{{"id", account}}},
                            {"endpoint", "https://" + Hosts::current().api},
                            {"backendAuth", QJsonObject{{"authenticated", true}}}};
    runScript("auth", "name=own; [ \"$1\" = --profile ] && name=$2; printf %s " +
                          quoted(QString::fromUtf8(compactJson(login))) + " | sed \"s/NAME/$name/\"");
}

void TestTool::bind(const QString& workspace, const QString& agent, const QString& profile) {
    const auto folder = cli.home + "/agents/" + workspace;
    Files::makeFolder(folder);
    Files::write(folder + "/agent.json",
                 compactJson(QJsonObject{{"assistantId", agent}, {"accountRef", profile}}));
}

QStringList TestTool::calls() const {
    return lines("calls");
}

QStringList TestTool::environment() const {
    return lines("environment");
}

QStringList TestTool::lines(const QString& name) const {
    const auto text = Files::read(cli.home + "/bin/" + name).value_or(QByteArray());
    return QString::fromUtf8(text).split('\n', Qt::SkipEmptyParts);
}

void TestTool::write() const {
    QString script =
        "#!/bin/sh\nfolder=${0%/*}\necho \"$*\" >>\"$folder/calls\"\nenv >\"$folder/environment\"\n"
        "case \" $* \" in\n";
    for (const auto& [command, action] : commands)
        script += "*\" " + command + " \"*)\n" + action + "\n;;\n";
    const auto program = cli.home + "/bin/vyn";
    Files::write(program, (script + "*) exit 1 ;;\nesac\n").toUtf8());
    QFile::setPermissions(program, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
}
