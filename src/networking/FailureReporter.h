#pragma once

#include "Failure.h"
#include "FailureNotices.h"
#include "Session.h"

/// Shows error messages in whichever window is in use.
class FailureReporter : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    void report(FailureNotices::Notice notice) const;
    /// Reports the failure of something that was started on a page which has been closed since. `about` names
    /// the chat or object, or is empty.
    void reportInBackground(const std::exception& failure, const QString& about = {}) const {
        reportInBackground(describe(failure), about);
    }
    void reportInBackground(const QString& reason, const QString& about) const;
    void end() override;
};
