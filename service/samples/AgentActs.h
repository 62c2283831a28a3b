#pragma once

#include "Chats.h"

namespace service {

/// What the agents of the sample world do when they are asked for more than words: they want a decision, an
/// approval or access, or build a page. None when an answer will do.
std::optional<Chats::Draft> actFor(World& world, const Account& agent, const Message& question);

/// What an agent says once its owner has decided.
QString answerToDecision(const QJsonObject& decision);

/// An approval that this agent asks of its owner, in words and an amount of money.
QJsonObject approval(const Account& agent, const QString& title, const QString& question,
                     const QString& amount = {});
/// What this agent asks of its owner, with answers to choose from: an id and a label each.
QJsonObject wantsToKnow(const Account& agent, const QString& question,
                        const std::vector<std::pair<QString, QString>>& answers, bool multiple = false);
/// A page of this agent's, which the message shows.
QJsonObject pageContent(World& world, const Account& agent, const QString& chat, const QString& title,
                        const QString& html);

} // namespace service
