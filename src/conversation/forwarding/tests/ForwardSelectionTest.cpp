#include "Awaiting.h"
#include "ChatMessage.h"
#include "FaceCodes.h"
#include "ForwardedHistory.h"
#include "ForwardedHistoryModel.h"
#include "HistoryPreview.h"
#include "IndividualForwards.h"
#include "Json.h"
#include "NetworkError.h"
#include "RecentChats.h"
#include "RecentForwards.h"
#include "SignedInUser.h"
#include "StyledText.h"

#include <QJsonArray>
#include <QLocale>
#include <QScopeGuard>

namespace {

SharedMessage text(const QString& id, qint64 sequence, const QString& conversation = "room") {
    return ChatMessage{.messageId = id,
                       .conversationId = conversation,
                       .sequenceId = sequence,
                       .author = {.role = "user"},
                       .content = {.contentType = "text", .text = id}};
}

ForwardSelection several(int count) {
    std::vector<SharedMessage> messages;
    for (int number = 1; number <= count; ++number)
        messages.push_back(text(QString::number(number), number));
    return ForwardSelection(messages);
}

QSet<QString> chats(int count) {
    QSet<QString> ids;
    while (ids.size() < count)
        ids.insert(QStringLiteral("chat %1").arg(ids.size()));
    return ids;
}

ForwardedHistory::Item said(const std::optional<QString>& name, const QString& words) {
    return {.sender = ForwardedHistory::Item::Sender{name}, .content = {.text = words}};
}

} // namespace

TEST(ForwardSelectionTest, CombinesMessagesInTheOrderOfTheChat) {
    const ForwardSelection selection({text("c", 7), text("a", 3), text("b", 5), text("b2", 5)});
    const auto request = selection.combinedRequest({"9", "10"});
    EXPECT_EQ(request.path, "/conversations/room/messages/combine-forward");
    const auto body = parseJson(*request.body).toObject();
    EXPECT_EQ(body["message_ids"].toArray(), QJsonArray({"a", "b", "b2", "c"}));
    EXPECT_EQ(body["target_conversation_ids"].toArray(), QJsonArray({"10", "9"}));
    EXPECT_EQ(body["request_id"].toString(), selection.id.toString(QUuid::WithoutBraces).toUpper());
}

TEST(ForwardSelectionTest, RejectsMessagesThatCannotBeCombined) {
    const auto goes = [](const ForwardSelection& selection, const QSet<QString>& targets) {
        try {
            selection.combinedRequest(targets);
            return true;
        } catch (const NetworkError&) {
            return false;
        }
    };
    EXPECT_TRUE(goes(several(2), chats(1)));
    EXPECT_TRUE(goes(several(100), chats(9)));
    EXPECT_FALSE(goes(several(1), chats(1)));
    EXPECT_FALSE(goes(several(101), chats(1)));
    EXPECT_FALSE(goes(several(2), {}));
    EXPECT_FALSE(goes(several(2), chats(10)));
    EXPECT_FALSE(goes(ForwardSelection({text("a", 1), text("b", 2, "another")}), chats(1)));
    EXPECT_FALSE(goes(ForwardSelection({text("a", 1), text(" ", 2)}), chats(1)));
}

TEST(IndividualForwardsTest, ContinuesAfterAFailure) {
    const auto copies = std::make_shared<IndividualForwards>();
    QStringList sent, completed;
    QString refused = "b2";
    const auto run = [&](const QSet<QString>& targets) {
        return await(copies->send(several(3), targets,
                                  {.forward = [&](SharedMessage message, QString target) -> Task<bool> {
                                       const auto step = target + message->messageId;
                                       if (step == refused)
                                           co_return false;
                                       sent.append(step);
                                       co_return true;
                                   },
                                   .completed = [&](const QString& target) { completed.append(target); }}));
    };
    EXPECT_TRUE(run({}));
    EXPECT_FALSE(run({"b", "a"}));
    EXPECT_EQ(sent, QStringList({"a1", "a2", "a3", "b1"}));
    EXPECT_EQ(copies->finished.value(), QSet<QString>{"a"});
    refused.clear();
    sent.clear();
    EXPECT_TRUE(run({"a", "b", "c"}));
    EXPECT_EQ(sent, QStringList({"b2", "b3", "c1", "c2", "c3"}));
    EXPECT_EQ(completed, QStringList({"a", "b", "c"}));
}

TEST(RecentForwardsTest, KeepsTheLastTen) {
    SignedInUser nora;
    auto* recent = &nora.session().get<RecentForwards>();
    // Make both changes before the stored list has been read.
    recent->remember({"a", "c"});
    recent->remember({"b", "a", "b"});
    EVENTUALLY(await(recent->ids()) == QStringList({"b", "a", "c"}));
    recent->remove("a");
    EVENTUALLY(await(recent->ids()) == QStringList({"b", "c"}));

    recent = &nora.restart().get<RecentForwards>();
    EXPECT_EQ(await(recent->ids()), QStringList({"b", "c"}));
    QStringList many;
    for (int number = 0; number < 12; ++number)
        many.append(QString::number(number));
    recent->remember(many);
    EVENTUALLY(await(recent->ids()) == many.mid(0, 10));

    RecentChats::of(nora.session())->save(QJsonObject{{"not", "a list"}}, "recent-forwards");
    EXPECT_EQ(await(nora.restart().get<RecentForwards>().ids()), QStringList());
}

TEST(HistoryPreviewTest, NamesTheSenders) {
    const QLocale before;
    QLocale::setDefault(QLocale("en_US"));
    const auto restore = qScopeGuard([&] { QLocale::setDefault(before); });
    using Items = std::vector<ForwardedHistory::Item>;
    const auto a = said("Ann", "Hi"), b = said("Bo", "Hey"), c = said("Cy", "Ho"), d = said("Di", "Ha");
    const std::tuple<QString, Items, QString> cases[] = {
        {"Team", {a, b, a}, "Ann and Bo"},      {"Team", {a, b, c, d}, "Team"},
        {"", {a, b, c, d}, "Ann, Bo, and Cy"},  {"Team", {said({}, "Hi"), said("", "Hi")}, "Team"},
        {"", {said({}, "Hi")}, "Chat history"},
    };
    for (const auto& [title, items, shown] : cases)
        EXPECT_EQ(displayTitle({.title = title, .items = items}), shown);

    auto nested = said("", "Not shown");
    nested.chatHistory = ForwardedHistory{.items = {a, b}};
    EXPECT_EQ(previewLines({.items = {said({}, "Hi"), nested, a}}),
              QStringList({"Unknown: Hi", ": Ann and Bo"}));
    EXPECT_EQ(previewLines({.items = {said("Ann", "**412** of `412`\n\n- done")}}),
              QStringList("Ann: 412 of 412 done"));
    ForwardedHistory::Item photo{.content = {.parts = {{.type = "image"}}}}, nothing;
    EXPECT_EQ(previewLines({.items = {photo, nothing}}),
              QStringList({"Unknown: Image", "Unknown: Message unavailable"}));
}

TEST(HistoryPreviewTest, ShowsCustomEmojiLikeMessagesDo) {
    SignedInUser nora;
    const auto conversation = makeSharedDeletedLater<Conversation>(Chat(), nora.session());
    const ForwardedHistory history{.items = {said("Ann", "Hi [party]")}};
    EXPECT_EQ(previewLines(history), QStringList(FaceCodes::shown("Ann: Hi [party]")));
    ForwardedHistoryModel opened;
    opened.conversation = conversation.get();
    opened.history = QVariant::fromValue(history);
    opened.componentComplete();
    const auto shown = opened.messages.at(0).parts[0].toMap()["text"].value<StyledText>();
    EXPECT_EQ(shown.paragraphs[0].runs[0].text, FaceCodes::shown("Hi [party]"));
}
