#include "AgentActs.h"

#include "ArtifactPages.h"
#include "KeptFiles.h"

#include <QRegularExpression>
#include <algorithm>

namespace service {

namespace {

QJsonObject option(const QString& id, const QString& label) {
    return {{"id", id}, {"label", label}};
}

/// Adds an answer that also applies to later requests.
void offerAlways(QJsonObject& content) {
    auto options = content["options"].toArray();
    options.append(option("approve_always", "Always allow"));
    content["options"] = options;
}

QJsonObject wantsAccess(const Account& agent) {
    auto content = approval(agent, "Use your calendar?", "I’d like to see when you are free.");
    content["integration_grant"] = QJsonObject{{"provider", "google_calendar"}};
    content["access"] = QJsonObject{{"data_label", "Google Calendar"},
                                    {"reason", "To find a time that suits everybody"},
                                    {"allowed_abilities", QJsonArray{"see events"}},
                                    {"denied_abilities", QJsonArray{"change or delete events"}},
                                    {"duration", "Until you turn it off"}};
    return content;
}

QJsonObject wantsFiles(const Account& agent) {
    auto content = approval(agent, "Look in your Documents folder?", "The contract must be somewhere there.");
    content["via"] = "computer";
    content["action"] = "access";
    offerAlways(content);
    content["access"] = QJsonObject{{"data_label", "Files on this computer"},
                                    {"scopes", QJsonArray{"~/Documents"}},
                                    {"allowed_abilities", QJsonArray{"read files"}},
                                    {"denied_abilities", QJsonArray{"change or delete files"}},
                                    {"duration", "For one hour"}};
    return content;
}

QJsonObject wantsContact(const Account& agent, const Account& person) {
    auto content =
        approval(agent, "Add " + person.name + " as a contact?", "Then I can ask about the parcel myself.");
    content["target"] = '@' + person.username;
    content["contact_action"] = QJsonObject{{"action", "send"}, {"user_id", person.id}};
    offerAlways(content);
    return content;
}

/// Asks for approval of an offer that soon expires.
QJsonObject wantsToBook(const World& world, const Account& agent) {
    auto content = approval(agent, "Shall I book it?",
                            "Two seats, quiet carriage. They are held for five minutes.", "98.00");
    content["expires_at"] = world.stamp(std::chrono::minutes(5));
    return content;
}

QJsonObject wantsToMail(const Account& agent) {
    auto content = approval(agent, "Send this email?", "I’ve written to Oskar about the parcel.");
    content["details"] = R"(He asked where to send it.
The email:
{"action": "agent_mail.send", "parameters": {"to": "oskar@example.com", "subject": "Your parcel", "body": "Hi Oskar,\n\nthank you for asking! Please send it to the new studio, second floor.\n\nUntil soon,\nElis"}})";
    content["protected_action"] = QJsonObject{{"action", "agent_mail.send"}, {"run_on_approval", true}};
    return content;
}

QJsonObject wantsToChoose(const Account& agent) {
    return wantsToKnow(agent, "Which one do you like best?",
                       {{"fast", "The fastest"}, {"cheap", "The cheapest"}, {"calm", "The calmest"}});
}

QJsonObject buildsPage(World& world, const Account& agent, const Message& question) {
    return pageContent(world, agent, question.chat, "Trains to Hamburg",
                       choicePage("Trains to Hamburg", "Friday, two people, seats together.",
                                  {{"07:34", "Arrives 11:02, no changes", "€98"},
                                   {"09:34", "Arrives 13:10, one change", "€70"},
                                   {"12:34", "Arrives 16:02, no changes", "€84"}}));
}

/// Mentions a file on the agent's own computer. People have to ask the agent to share it.
QJsonObject namesFile(World& world, const Account& agent) {
    const auto name = QStringLiteral("Sign-ups.csv");
    const auto isKept = [&](const auto& entry) {
        return entry.second.owner == agent.id && entry.second.name == name;
    };
    if (std::ranges::none_of(world.media, isKept))
        keepAttachment(world, {.id = newId(), .owner = agent.id, .name = name, .type = "text/csv"},
                       "Week,Sign-ups\n46,412\n47,530\n48,688\n");
    return textContent("The numbers are ready, and they look good:\n\n[" + name + "](/home/agent/" + name +
                       ")");
}

} // namespace

std::optional<Chats::Draft> actFor(World& world, const Account& agent, const Message& question) {
    const auto text = textOf(question);
    const auto asks = [&](const char* words) {
        return QRegularExpression("\\b(" + QString(words) + ")\\b", QRegularExpression::CaseInsensitiveOption)
            .match(text)
            .hasMatch();
    };
    if (const auto action = question.metadata["artifact_action"]["action"].toString(); !action.isEmpty())
        return Chats::Draft{.content =
                                textContent("Noted: " + action.toLower() + ". The page is up to date.")};
    const bool asksToChoose = asks("choose|decide|options?|which");
    // Only the owner can decide. Other people can only make the agent ask.
    if (question.author != agent.owner)
        return asksToChoose ? std::optional(Chats::Draft{.content = wantsToBook(world, agent)})
                            : std::nullopt;
    if (asks("report|numbers|spreadsheet"))
        return Chats::Draft{.content = namesFile(world, agent)};
    if (asks("folder|files?|computer"))
        return Chats::Draft{.content = wantsFiles(agent)};
    if (asks("book|buy|order|pay"))
        return Chats::Draft{.content = wantsToBook(world, agent)};
    if (asks("calendar|appointment|free time"))
        return Chats::Draft{.content = wantsAccess(agent)};
    if (asks("send (an |the )?e-?mail|mail oskar"))
        return Chats::Draft{.content = wantsToMail(agent)};
    if (asks("introduce|contacts?"))
        return Chats::Draft{.content = wantsContact(agent, *world.accountNamed("oskar"))};
    if (asks("remind me|pack|several"))
        return Chats::Draft{
            .content = wantsToKnow(
                agent, "What should I remind you about?",
                {{"tickets", "The tickets"}, {"charger", "The charger"}, {"keys", "The keys"}}, true)};
    if (asksToChoose)
        return Chats::Draft{.content = wantsToChoose(agent)};
    if (asks("page|dashboard|compare|app"))
        return Chats::Draft{.content = buildsPage(world, agent, question)};
    return {};
}

QString answerToDecision(const QJsonObject& decision) {
    const auto answer = decision["answer"].toObject();
    if (answer["option_id"] == "decline")
        return "All right, I’ll leave it.";
    if (const auto action = decision["protected_action"]; action.isObject())
        return action["result"]["status"] == "sent" ? "Sent. I’ll tell you when there is an answer."
                                                    : "I couldn’t send it: my mail is turned off.";
    if (decision["integration_grant"].isObject())
        return "Thank you! Tuesday at ten looks free.";
    if (decision["contact_action"].isObject())
        return "I’ve asked. I’ll tell you when there is an answer.";
    if (decision["access"].isObject())
        return "Found it: the contract runs until the end of next year.";
    return decision["kind"] == "approval" ? "Done. I’ve put the details in your mail."
                                          : "Good choice. I’m on it.";
}

QJsonObject approval(const Account& agent, const QString& title, const QString& question,
                     const QString& amount) {
    QJsonObject content{{"content_type", "agent_ask"},
                        {"kind", "approval"},
                        {"version", 1},
                        {"creator_user_id", *agent.owner},
                        {"agent_user_id", agent.id},
                        {"title", title},
                        {"question", question},
                        {"options", QJsonArray{option("decline", "Not now"), option("approve", "Allow")}},
                        {"status", "pending"}};
    if (!amount.isEmpty()) {
        content["amount"] = amount;
        content["currency"] = "EUR";
    }
    return content;
}

QJsonObject wantsToKnow(const Account& agent, const QString& question,
                        const std::vector<std::pair<QString, QString>>& answers, bool multiple) {
    QJsonArray options;
    for (const auto& [id, label] : answers)
        options.append(option(id, label));
    auto content = textContent("There are a few ways to do this, and each has its merits.");
    content["owner_question"] = QJsonObject{{"creator_user_id", *agent.owner},
                                            {"agent_user_id", agent.id},
                                            {"version", 1},
                                            {"multiple", multiple},
                                            {"question", question},
                                            {"options", options},
                                            {"status", "pending"}};
    return content;
}

QJsonObject pageContent(World& world, const Account& agent, const QString& chat, const QString& title,
                        const QString& html) {
    const auto& page = world.artifacts.add({.id = newId(),
                                            .chat = chat,
                                            .author = agent.id,
                                            .title = title,
                                            .html = html,
                                            .created = world.stamp()});
    auto content = textContent("I’ve put everything on one page. Pick one there and I’ll do the rest.");
    auto parts = content["parts"].toArray();
    parts.append(QJsonObject{{"type", "artifact"}, {"artifact_id", page.id}, {"title", title}});
    content["parts"] = parts;
    return content;
}

} // namespace service
