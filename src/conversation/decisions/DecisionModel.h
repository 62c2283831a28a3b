#pragma once

#include "Answer.h"
#include "DecisionTarget.h"
#include "ViewModel.h"

#include <QVariant>

/// A decision as its views know it: where it stands, and the way to answer it.
class DecisionModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(DecisionTarget, target)
    DERIVED(QString, heading)
    /// What is shown is still what is asked.
    DERIVED(bool, current)
    DERIVED(bool, expired)
    /// The user can answer it now.
    DERIVED(bool, open)
    /// An answer is on its way.
    DERIVED(bool, waiting)
    /// The last answer may have been saved, or not.
    DERIVED(bool, pending)
    /// Why the last answer was not saved; empty for no reason.
    DERIVED(QString, error)
    /// The same, but only of answers from here.
    DERIVED(QString, problem)
    /// The buttons of a request for approval, each with `id`, `title`, what the agent calls it, `label`, and
    /// what is asked once more before it is sent, `question`.
    DERIVED(QVariantList, approvals)

public:
    DecisionModel();

    Q_INVOKABLE void approve(const QString& option);
    /// Asks whether the last answer was saved.
    Q_INVOKABLE void recheck();

protected:
    void send(std::optional<DecisionReply> reply);
    /// The property follows the decision, and what the value reads besides.
    template <class T, class Value>
    void derive(ObservedValue<T>& property, Value value) {
        property.setBinding(
            [this, value]() -> T { return target.value().isEmpty() ? T() : T(value(target.value().card)); });
    }

private:
    void awaitExpiry();

    /// The moment that the expiry is compared with.
    ObservedValue<QDateTime> now;
    ObservedValue<bool> hasSent;
    QPropertyNotifier change;
    KeyedTask<QDateTime> expiring;
};
