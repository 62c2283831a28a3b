#pragma once

#include "Failure.h"
#include "FailureNotices.h"
#include "Session.h"

/// Tells the person what could not be done for their account, wherever they are by then.
class Failures : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    void tell(FailureNotices::Notice notice) const;
    /// Of what was begun on a page that has closed since. `about` names a chat or something else, or is
    /// empty.
    void tellUnseen(const std::exception& failure, const QString& about = {}) const {
        tellUnseen(describe(failure), about);
    }
    void tellUnseen(const QString& reason, const QString& about) const;
    void end() override;
};
