#pragma once

#include <QValidator>
#include <QtQml/qqmlregistration.h>

/// Keeps only the digits of a sign-in code, so that it can be pasted with the text around it.
class CodeValidator : public QValidator {
    Q_OBJECT
    QML_ELEMENT

public:
    static constexpr int length = 6;

    using QValidator::QValidator;
    State validate(QString& text, int& cursor) const override;
};
