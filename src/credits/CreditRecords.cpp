#include "CreditRecords.h"

#include <QCoreApplication>
#include <QLocale>
#include <QSet>

namespace {

const char* const fallback = QT_TRANSLATE_NOOP("CreditEntry", "Credit activity");

const std::map<QString, const char*>& titles() {
    static const std::map<QString, const char*> titles{
        {"grant_subscription", QT_TRANSLATE_NOOP("CreditEntry", "Subscription")},
        {"grant_credit_pack", QT_TRANSLATE_NOOP("CreditEntry", "Credit pack")},
        {"grant_referral_bonus", QT_TRANSLATE_NOOP("CreditEntry", "Referral bonus")},
        {"grant_creator_bonus", QT_TRANSLATE_NOOP("CreditEntry", "Creator bonus")},
        {"grant_new_user_bonus", QT_TRANSLATE_NOOP("CreditEntry", "Welcome bonus")},
        {"grant_early_adopter_bonus", QT_TRANSLATE_NOOP("CreditEntry", "Early adopter bonus")},
        {"grant_admin", QT_TRANSLATE_NOOP("CreditEntry", "Credits added")},
        {"revoke_admin", QT_TRANSLATE_NOOP("CreditEntry", "Credits removed")},
        {"refund", QT_TRANSLATE_NOOP("CreditEntry", "Refund")},
        {"transfer_received", QT_TRANSLATE_NOOP("CreditEntry", "Credits received")},
        {"transfer_sent", QT_TRANSLATE_NOOP("CreditEntry", "Credits sent")},
        {"work_acquire", QT_TRANSLATE_NOOP("CreditEntry", "Work purchase")},
        {"work_earning", QT_TRANSLATE_NOOP("CreditEntry", "Work earnings")}};
    return titles;
}

const std::map<QString, const char*>& features() {
    static const std::map<QString, const char*> features{
        {"llm", QT_TRANSLATE_NOOP("CreditEntry", "Vyn reply")},
        {"image_generation", QT_TRANSLATE_NOOP("CreditEntry", "Image generation")},
        {"image_edit", QT_TRANSLATE_NOOP("CreditEntry", "Image editing")},
        {"openai_live_voice", QT_TRANSLATE_NOOP("CreditEntry", "Voice chat")},
        {"gemini_live_voice", QT_TRANSLATE_NOOP("CreditEntry", "Voice chat")},
        {"grok_voice", QT_TRANSLATE_NOOP("CreditEntry", "Voice chat")},
        {"composio_instant", QT_TRANSLATE_NOOP("CreditEntry", "Paid page")}};
    return features;
}

QString titleIn(const std::map<QString, const char*>& titles, const QString& key, const char* otherwise) {
    const auto found = titles.find(key);
    return QCoreApplication::translate("CreditEntry", found == titles.end() ? otherwise : found->second);
}

} // namespace

QString CreditBalance::format(qint64 atoms, const QLocale& locale) {
    const auto size = atoms < 0 ? -quint64(atoms) : quint64(atoms);
    auto text = locale.toString(size / 100);
    if (auto rest = size % 100) {
        // Avoid floating-point numbers, because they would be inexact.
        const int digits = rest % 10 == 0 ? 1 : 2;
        rest /= digits == 1 ? 10 : 1;
        text += locale.decimalPoint();
        if (digits == 2 && rest < 10)
            text += locale.zeroDigit();
        text += locale.toString(rest);
    }
    return atoms < 0 ? u'−' + text : text;
}

QString CreditEntry::amount() const {
    const auto text = CreditBalance::format(amountAtoms);
    return amountAtoms > 0 ? '+' + text : text;
}

QString CreditEntry::feature() const {
    return metadata ? metadata->toObject().value("feature").toString() : QString();
}

QString CreditEntry::title() const {
    return type == u"spend" ? titleIn(features(), feature(), QT_TRANSLATE_NOOP("CreditEntry", "Usage"))
                            : titleIn(titles(), type, fallback);
}

std::optional<QString> CreditEntry::chatID() const {
    if (type != u"spend" || feature() == u"composio_instant" || !referenceId || referenceId->isEmpty())
        return std::nullopt;
    return referenceId->toLower();
}

void CreditHistory::append(const Page& page) {
    QSet<QUuid> known;
    for (const auto& entry : entries)
        known.insert(entry.id);
    for (const auto& entry : page.transactions) {
        if (known.contains(entry.id))
            continue;
        known.insert(entry.id);
        entries.push_back(entry);
    }
    offset += qint64(page.transactions.size());
    hasMore = page.hasMore && !page.transactions.empty();
}
