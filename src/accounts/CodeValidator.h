#pragma once

#include <QValidator>
#include <QtQml/qqmlregistration.h>

/// Keeps the digits of a sign-in code and drops everything else, so that a code can be pasted as it was
/// written.
class CodeValidator : public QValidator {
    Q_OBJECT
    QML_ELEMENT

public:
    static constexpr int length = 6;

    using QValidator::QValidator;
    State validate(QString& text, int& cursor) const override;
};
