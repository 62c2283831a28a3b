#pragma once

#include "DecisionTarget.h"
#include "SharedPromise.h"
#include "ViewModel.h"

#include <QVariant>

/// The state of a decision, and the functions to answer it, for views.
class DecisionModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    OBSERVED(DecisionTarget, target)
    DERIVED(QString, heading)
    /// The decision hasn't changed since it was shown.
    DERIVED(bool, current)
    DERIVED(bool, expired)
    /// The user can answer the decision now.
    DERIVED(bool, open)
    /// An answer is being sent.
    DERIVED(bool, waiting)
    /// It isn't known whether the last answer was saved.
    DERIVED(bool, pending)
    /// Why the last answer wasn't saved, or empty.
    DERIVED(QString, error)
    /// Like `error`, but only for answers that were sent by this object.
    DERIVED(QString, problem)
    /// The buttons of a request for approval. Each has an `id`, a `title`, the agent's own `label`, the
    /// `price`, and a `question` that has to be confirmed before the answer is sent.
    DERIVED(QVariantList, approvals)

public:
    DecisionModel();

    Q_INVOKABLE void approve(const QString& option);
    /// Asks the service whether the last answer was saved.
    Q_INVOKABLE void recheck();

protected:
    void send(std::optional<DecisionReply> reply);
    /// Binds the property to a value that depends on the decision. Without a decision, the property is empty.
    template <class T, class Value>
    void derive(ObservedValue<T>& property, Value value) {
        property.setBinding(
            [this, value]() -> T { return target.value().isEmpty() ? T() : T(value(target.value().card)); });
    }

private:
    void awaitExpiry();

    /// The time with which the expiry is compared.
    ObservedValue<QDateTime> now;
    ObservedValue<bool> hasSent;
    KeyedTask<QDateTime> expiring;
};
