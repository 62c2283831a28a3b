#include "VynPhoneModel.h"

#include "DateText.h"
#include "Dates.h"
#include "PartRegistry.h"
#include "PhoneNumber.h"

namespace {

QString credits(const QString& amount) {
    return VynPhoneModel::tr("%1 credits").arg(amount);
}

} // namespace

void VynPhoneModel::begin() {
    keptPhone = makeSharedDeletedLater<VynPhone>(info->session, info->vyn);
    keptPhone->page = this;
    phone = keptPhone.get();
    const auto status = [this]() -> const auto& { return keptPhone->status.value(); };
    hasLine.setBinding([status] { return status() && status()->line; });
    offers.setBinding([status] { return status() && !status()->line; });
    verified.setBinding([status] { return !status() || status()->ownerPhoneVerified; });
    calling.setBinding([this, status] {
        const auto& now = status();
        if (!now || !now->line || !now->line->canRelease())
            return NoCall;
        if (now->line->status == u"suspended")
            return Suspended;
        if (now->callable())
            return keptPhone->callRequested ? Requested : Callable;
        return now->ownerPhoneVerified ? Unavailable : Unverified;
    });
    searched.setBinding([this] { return keptPhone->choices.value().has_value(); });
    keptPhone->status.onChange(this, [this] {
        showLine();
        showNumbers();
    });
    keptPhone->choices.onChange(this, &VynPhoneModel::showNumbers);
    keptPhone->load();
}

void VynPhoneModel::showLine() {
    const auto status = keptPhone->status.value();
    if (!status || !status->line)
        return;
    const auto& line = *status->line;
    number = line.display();
    copied = line.phoneNumber;
    ready = line.canRelease();
    carried = line.integrationId.has_value();
    std::vector<Fact> shown;
    if (ready && !carried) {
        shown.push_back(
            {tr("Minutes left"),
             QStringLiteral("%1 / %2").arg(line.includedMinutesRemaining).arg(line.includedMinutes)});
        if (const auto date = dateFromIso(line.paidThrough))
            shown.push_back({tr("Paid through"), dateText(*date, "yMMMd")});
        shown.push_back({tr("Monthly price"), credits(line.monthlyPriceCredits)});
        shown.push_back({tr("Extra minute"), credits(line.extraRate())});
    }
    facts.set(std::move(shown));
}

void VynPhoneModel::showNumbers() {
    const auto status = keptPhone->status.value();
    const auto choices = keptPhone->choices.value();
    if (status) {
        const auto& cost = choices ? choices->price : status->price;
        price = tr("%1 credits per month").arg(cost.monthlyPriceCredits);
        minutes = tr("%1 minutes included, then %2 credits per minute.")
                      .arg(QString::number(cost.includedMinutes), cost.overageCreditsPerMinute);
        balance = tr("Balance · %1 credits").arg(status->balanceCredits);
    }
    std::vector<Number> shown;
    if (choices)
        for (const auto& one : choices->numbers)
            shown.push_back({one.phoneNumber, PhoneNumber::display(one.phoneNumber), one.place()});
    numbers.set(std::move(shown));
}

void VynPhoneModel::get(const QString& number) {
    const auto choices = keptPhone->choices.value();
    if (!choices)
        return;
    const auto& cost = choices->price;
    requestConfirmation(
        {.kind = VynPhone::Action::Kind::buy, .number = number, .price = cost},
        tr("Get %1?").arg(PhoneNumber::display(number)),
        tr("Your balance will be charged %1 credits now and every month until you release the number. "
           "%2 minutes included, then %3 credits per minute.")
            .arg(cost.monthlyPriceCredits, QString::number(cost.includedMinutes),
                 cost.overageCreditsPerMinute),
        tr("Get number"));
}

void VynPhoneModel::call() {
    const auto status = keptPhone->status.value();
    if (!status || !status->line)
        return;
    const auto& line = *status->line;
    const auto whom = status->ownerPhone
                          ? tr("Your Vyn will call %1 from %2.").arg(*status->ownerPhone, line.display())
                          : tr("Your Vyn will call from %1.").arg(line.display());
    const auto cost = tr("%1 included minutes left. Extra time costs %2 credits per minute.")
                          .arg(QString::number(line.includedMinutesRemaining), line.extraRate());
    requestConfirmation(
        {.kind = VynPhone::Action::Kind::call, .line = line, .ownerPhone = status->ownerPhone},
        tr("Call your verified phone?"), whom + '\n' + cost, tr("Call"));
}

void VynPhoneModel::release() {
    const auto status = keptPhone->status.value();
    if (!status || !status->line)
        return;
    const auto& line = *status->line;
    const VynPhone::Action action{.kind = VynPhone::Action::Kind::release, .line = line};
    if (line.integrationId)
        requestConfirmation(action, tr("Disconnect %1?").arg(line.display()),
                            tr("This Vyn will stop using the number. You’ll keep it with your carrier."),
                            tr("Disconnect"));
    else
        requestConfirmation(
            action, tr("Release %1?").arg(line.display()),
            tr("Monthly charges will stop and the number will return to the carrier. You may not get it "
               "back."),
            tr("Release"));
}

void VynPhoneModel::requestConfirmation(VynPhone::Action action, const QString& title, const QString& text,
                                        const QString& label) {
    const bool removes = action.kind == VynPhone::Action::Kind::release;
    asked = std::move(action);
    Q_EMIT confirmationRequested(title, text, label, removes);
}

void VynPhoneModel::agree() {
    if (const auto action = std::exchange(asked, std::nullopt))
        keptPhone->confirm(*action);
}

#include "moc_VynPhoneModel.cpp"
