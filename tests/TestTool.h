#pragma once

#include "VynCLI.h"

#include <QJsonObject>

/// Installs an agent tool for tests. It records all calls, and runs the scripts that are set here.
class TestTool {
public:
    TestTool();
    ~TestTool();

    /// `command` consists of words from the command line, such as "agent restart".
    void answer(const QString& command, const QJsonObject& answer);
    /// Runs lines of a shell script instead of printing an answer.
    void runScript(const QString& command, const QString& script);
    /// Makes all profiles of the tool belong to this account. The default profile is "own".
    void signIn(const QString& account);
    /// Creates a workspace for the agent on this computer.
    void bind(const QString& workspace, const QString& agent, const QString& profile);

    /// The arguments of each call, joined by spaces.
    QStringList calls() const;
    /// The environment of the last call.
    QStringList environment() const;

    const VynCLI cli = VynCLI::ofThisUser();
    /// The id of this computer.
    const QString machine;

private:
    void write() const;
    QStringList lines(const QString& name) const;

    std::vector<std::pair<QString, QString>> commands;
};
