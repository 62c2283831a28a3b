#include "Areas.h"
#include "People.h"

#include <algorithm>

namespace service {

namespace {

constexpr qint64 dailyAllowance = 500;

std::vector<const CreditEntry*> entriesOf(const World& world, const QString& account) {
    std::vector<const CreditEntry*> entries;
    for (const auto& [id, entry] : world.credits)
        if (entry.account == account)
            entries.push_back(&entry);
    std::ranges::sort(entries, std::greater(), &CreditEntry::created);
    return entries;
}

QJsonValue balance(const Service& service, const Call& call) {
    const QDateTime today(service.world.now().date(), QTime(0, 0), Qt::UTC);
    qint64 balance = 0, spentToday = 0;
    for (const auto* entry : entriesOf(service.world, call.caller.id)) {
        balance += entry->amount;
        if (entry->type == "spend" && entry->created >= World::stamp(today))
            spentToday -= entry->amount;
    }
    return QJsonObject{{"balance_atoms", balance},
                       {"daily_free_credits", QJsonObject{{"status", "active"},
                                                          {"today_remaining_atoms",
                                                           std::max(dailyAllowance - spentToday, qint64(0))},
                                                          {"today_limit_atoms", dailyAllowance},
                                                          {"resets_at", World::stamp(today.addDays(1))}}}};
}

QJsonObject shown(const CreditEntry& entry) {
    QJsonObject shown{{"id", entry.id},
                      {"type", entry.type},
                      {"amount_atoms", entry.amount},
                      {"created_at", entry.created}};
    if (entry.chat)
        shown["reference_id"] = *entry.chat;
    if (entry.feature)
        shown["metadata"] = QJsonObject{{"feature", *entry.feature}};
    return shown;
}

} // namespace

void serveCredits(Service& service) {
    service.api.route("GET", "/credits", [&](const Call& call) { return balance(service, call); });
    service.api.route("GET", "/credits/transactions", [&](const Call& call) {
        const auto page = pageOf(call, entriesOf(service.world, call.caller.id), shown);
        return QJsonObject{{"transactions", page["items"]}, {"has_more", page["has_more"]}};
    });
}

} // namespace service
