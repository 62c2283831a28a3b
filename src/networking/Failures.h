#pragma once

#include "Failure.h"
#include "FailureNotices.h"
#include "Session.h"

/// Shows error messages in whichever window is in use.
class Failures : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    void tell(FailureNotices::Notice notice) const;
    /// Reports the failure of something that was started on a page which has been closed since. `about` names
    /// the chat or object, or is empty.
    void tellUnseen(const std::exception& failure, const QString& about = {}) const {
        tellUnseen(describe(failure), about);
    }
    void tellUnseen(const QString& reason, const QString& about) const;
    void end() override;
};
