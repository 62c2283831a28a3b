#pragma once

#include "RowModel.h"
#include "ViewModel.h"
#include "VynInfoModel.h"
#include "VynPhone.h"

/// The content of `VynPhonePage`: texts about the line or about numbers to buy, and a confirmation before
/// each action.
class VynPhoneModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    enum Calling { NoCall, Suspended, Requested, Callable, Unverified, Unavailable };
    Q_ENUM(Calling)

    struct Number {
        QString number;
        QString title;
        QString place;
        bool operator==(const Number&) const = default;
    };
    using Numbers = RowModel<Number, &Number::number>;
    struct Fact {
        QString title;
        QString value;
        bool operator==(const Fact&) const = default;
    };
    using Facts = RowModel<Fact, &Fact::title>;

    /// Set only once, when an agent is open in it.
    OBSERVED(VynInfoModel*, info)
    DERIVED(VynPhone*, phone)

    // The line, if there is one
    DERIVED(bool, hasLine)
    /// The number as it is shown, and as it is copied.
    DERIVED(QString, number)
    DERIVED(QString, copied)
    /// Whether the line is active, or suspended because it is unpaid.
    DERIVED(bool, ready)
    /// Whether the person has the number from their own carrier.
    DERIVED(bool, carried)
    DERIVED(Calling, calling)
    ROWS(Facts, facts)

    // Numbers to buy, if there is no line
    DERIVED(bool, offers)
    DERIVED(QString, price)
    DERIVED(QString, minutes)
    DERIVED(QString, balance)
    DERIVED(bool, verified)
    /// Whether there has been a search for the current area code.
    DERIVED(bool, searched)
    ROWS(Numbers, numbers)

public:
    // These emit `confirmationRequested` instead of acting immediately.
    Q_INVOKABLE void get(const QString& number);
    Q_INVOKABLE void call();
    Q_INVOKABLE void release();
    /// Call this when the person agrees. Performs the action that `confirmationRequested` was about.
    Q_INVOKABLE void agree();

Q_SIGNALS:
    void confirmationRequested(const QString& title, const QString& text, const QString& action,
                               bool destructive);

protected:
    void begin() override;

private:
    void showLine();
    void showNumbers();
    void requestConfirmation(VynPhone::Action action, const QString& title, const QString& text,
                             const QString& label);

    std::shared_ptr<VynPhone> keptPhone;
    std::optional<VynPhone::Action> asked;
};
BOOST_DESCRIBE_STRUCT(VynPhoneModel::Number, (), (number, title, place))
BOOST_DESCRIBE_STRUCT(VynPhoneModel::Fact, (), (title, value))
