#include "DecisionModel.h"

#include "Clock.h"
#include "DecisionAnswers.h"
#include "DecisionDrafts.h"
#include "SleepUntil.h"

namespace {

/// Asks the person to confirm everything that they approve. The price comes first, because the agent's texts
/// could fill the whole window.
QString questionBefore(const ChatDecision& card, const ChatDecision::Option& option) {
    QStringList lines = card.confirmation(option).split(u'\n');
    if (const auto price = card.price(); !price.isEmpty())
        lines.prepend(ChatDecision::visible(price));
    for (const auto& line : card.information(option.id))
        if (const auto shown = ChatDecision::visible(line); !lines.contains(shown))
            lines += shown;
    return lines.join(u'\n');
}

} // namespace

DecisionModel::DecisionModel() {
    now = Clock::date();
    const auto session = [this] { return *target.value().session; };
    const auto key = [this] { return target.value().pendingKey; };
    derive(heading, [](const ChatDecision& card) { return ChatDecision::visible(card.heading()); });
    derive(current, [this](const ChatDecision&) { return target.value().current(); });
    derive(expired, [this](const ChatDecision& card) { return card.expiry() && *card.expiry() <= now; });
    derive(open, [this, session](const ChatDecision& card) {
        return card.canAnswer(session().account.id, target.value().id, now);
    });
    derive(waiting, [this, session, key](const ChatDecision&) {
        return target.value().busy() || session().get<DecisionDrafts>().of(key()).checking;
    });
    derive(pending,
           [session, key](const ChatDecision&) { return session().get<DecisionAnswers>().isPending(key()); });
    derive(error,
           [session, key](const ChatDecision&) { return session().get<DecisionDrafts>().of(key()).error; });
    problem.setBinding([this] { return hasSent ? error.value() : QString(); });
    derive(approvals, [](const ChatDecision& card) {
        QVariantList buttons;
        for (const auto& option : card.actions())
            buttons.append(QVariantMap{
                {"id", option.id},
                {"title", card.approvalLabel(option)},
                {"label", ChatDecision::visible(option.label)},
                {"price", option.id == u"decline" ? QString() : ChatDecision::visible(card.price())},
                {"question", questionBefore(card, option)}});
        return buttons;
    });
    target.onChange(this, &DecisionModel::awaitExpiry);
}

void DecisionModel::awaitExpiry() {
    now = Clock::date();
    const auto date = target.value().card.expiry();
    if (!date || *date <= now)
        return expiring.stop();
    expiring.run(*date, [this, date = *date]() -> Task<> {
        co_await sleepUntil(date);
        now = Clock::date();
    });
}

void DecisionModel::approve(const QString& option) {
    send(DecisionReply{.choice = option});
}

void DecisionModel::recheck() {
    send(std::nullopt);
}

void DecisionModel::send(std::optional<DecisionReply> reply) {
    if (target.value().isEmpty())
        return;
    target.value().session->get<DecisionDrafts>().send(target, std::move(reply));
    hasSent = true;
}

#include "moc_DecisionModel.cpp"
