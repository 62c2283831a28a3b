#pragma once

#include "Chats.h"

namespace service {

/// Returns what an agent of the sample world does instead of a simple answer: it asks for a decision, an
/// approval or access, or shows a page. Returns nothing if a simple answer is enough.
std::optional<Chats::Draft> actFor(World& world, const Account& agent, const Message& question);

/// What the agent writes when its owner has decided.
QString answerToDecision(const QJsonObject& decision);

/// The content of a message that asks the agent's owner for approval, optionally of an amount of money.
QJsonObject approval(const Account& agent, const QString& title, const QString& question,
                     const QString& amount = {});
/// The content of a message that asks the agent's owner a question. Each answer has an id and a label.
QJsonObject wantsToKnow(const Account& agent, const QString& question,
                        const std::vector<std::pair<QString, QString>>& answers, bool multiple = false);
/// Creates a page of the agent, and returns the content of a message that shows it.
QJsonObject pageContent(World& world, const Account& agent, const QString& chat, const QString& title,
                        const QString& html);

} // namespace service
