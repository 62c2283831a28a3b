#pragma once

#include "VynCLI.h"

#include <QJsonObject>

/// An agent tool that is installed for the user of the tests, notes how it is called and does as it is told.
class TestTool {
public:
    TestTool();
    ~TestTool();

    /// A command is known by words that stand in it, such as "agent restart".
    void answer(const QString& command, const QJsonObject& answer);
    /// Lines of shell script in place of an answer.
    void act(const QString& command, const QString& script);
    /// All its profiles belong to the account. The one that is meant when none is named is "own".
    void signIn(const QString& account);
    /// Gives the agent a workspace here.
    void bind(const QString& workspace, const QString& agent, const QString& profile);

    /// The arguments of each, joined by spaces.
    QStringList calls() const;
    /// Of the last one.
    QStringList environment() const;

    const VynCLI cli = VynCLI::ofThisUser();
    /// The id of this computer.
    const QString machine;

private:
    void write() const;
    QStringList lines(const QString& name) const;

    std::vector<std::pair<QString, QString>> commands;
};
