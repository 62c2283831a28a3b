#pragma once

#include "ChatStore.h"
#include "GroupCreation.h"
#include "ViewModel.h"

/// A request to create a group whose result isn't known.
class GroupRetryModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// Set only once.
    OBSERVED(ChatStore*, store)
    DERIVED(bool, pending)
    /// The stored request could be read.
    DERIVED(bool, readable)
    /// The group's name, or its members if it has none.
    DERIVED(QString, title)
    DERIVED(QString, names)
    /// The request is being sent.
    DERIVED(bool, working)

public:
    Q_INVOKABLE void retry();
    Q_INVOKABLE void discard();

Q_SIGNALS:
    /// Emitted to send the request again.
    void retried();
    void failed(const QString& problem);

protected:
    void begin() override;

private:
    GroupCreation& creation() const { return store->session.get<GroupCreation>(); }
    GroupCreation::Request request() const;
};
