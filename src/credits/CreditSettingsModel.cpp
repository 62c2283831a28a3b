#include "CreditSettingsModel.h"

#include "APIRequest.h"
#include "ChatWindows.h"
#include "Conversation.h"
#include "DateText.h"
#include "Dates.h"
#include "Desktop.h"
#include "Hosts.h"
#include "Inbox.h"
#include "ProgramWindows.h"

namespace {

constexpr int pageSize = 20;

QString timeText(const std::optional<QString>& date) {
    const auto known = date ? dateFromIso(*date) : std::nullopt;
    return known ? dateText(*known, "yMMMdjmm") : QString();
}

} // namespace

void CreditSettingsModel::begin() {
    refresh();
}

void CreditSettingsModel::refresh() {
    balance = QString();
    allowance = QString();
    history = {};
    entries.set({});
    loadHistory();
    loadBalance();
}

void CreditSettingsModel::loadBalance() {
    loadingBalance.restart([this] { return readBalance(); });
}

void CreditSettingsModel::loadHistory() {
    renewing = false;
    loadingHistory.restart([this] { return readHistory(true); });
}

Task<> CreditSettingsModel::readBalance() {
    const auto read = co_await store->session.read<CreditBalance>(APIRequest("/credits", HTTPMethod::get));
    const auto& free = read.dailyFreeCredits;
    const bool isShown = free && free->status != u"included_in_plan";
    resets.setBinding([end = isShown ? free->resetsAt : std::nullopt] { return timeText(end); });
    allowance = isShown ? CreditBalance::format(free->todayRemainingAtoms) + " / " +
                              CreditBalance::format(free->todayLimitAtoms)
                        : QString();
    balance = CreditBalance::format(read.balanceAtoms);
}

Task<> CreditSettingsModel::readHistory(bool more) {
    const auto wanted = history.entries.size() + (more ? 1 : 0);
    auto read = outdated ? CreditHistory() : history;
    do {
        read.append(co_await store->session.read<CreditHistory::Page>(APIRequest(
            "/credits/transactions", HTTPMethod::get,
            Parameters{{"limit", QString::number(pageSize)}, {"offset", QString::number(read.offset)}})));
    } while (read.hasMore && read.entries.size() < wanted);
    history = std::move(read);
    outdated = false;
    renewing = false;
    showEntries();
    hasMore = history.hasMore;
}

void CreditSettingsModel::showEntries() {
    std::vector<Row> rows;
    entriesChange.observe([&] {
        for (const auto& entry : history.entries) {
            const auto chat = chatOf(entry);
            rows.push_back({.entry = entry.id.toString(),
                            .title = entry.title(),
                            .time = timeText(entry.createdAt),
                            .chat = chat ? chat->name() : QString(),
                            .amount = entry.amount()});
        }
    });
    entries.set(std::move(rows));
}

std::optional<Chat> CreditSettingsModel::chatOf(const CreditEntry& entry) const {
    const auto id = entry.chatID();
    if (!id || !store->session.token())
        return std::nullopt;
    const auto& chats = store->inbox.chats.value();
    const auto chat = std::ranges::find_if(chats, [&](const Chat& chat) {
        return chat.conversationId.compare(*id, Qt::CaseInsensitive) == 0 && chat.visible();
    });
    if (chat == chats.end() || store->inbox.hidden.contains(chat->conversationId))
        return std::nullopt;
    const auto conversation = store->retainedConversation(chat->conversationId);
    return conversation && conversation->accessDenied ? std::nullopt : std::optional(*chat);
}

void CreditSettingsModel::openChat(const QString& id) {
    const auto entry = std::ranges::find(history.entries, QUuid(id), &CreditEntry::id);
    if (entry == history.entries.end())
        return;
    if (const auto chat = chatOf(*entry)) {
        store->session.get<ChatWindows>().show(*chat, {});
        ProgramWindows::shared().open("mainWindow");
    }
}

void CreditSettingsModel::openPlans() {
    checkingPlans = true;
    openAddress("https://" + Hosts::current().web + "/pricing");
}

void CreditSettingsModel::reloadAfterPurchase() {
    if (!std::exchange(checkingPlans, false))
        return;
    outdated = true;
    renewing = !history.entries.empty();
    loadingHistory.restart([this] { return readHistory(false); });
    loadBalance();
}

#include "moc_CreditSettingsModel.cpp"
