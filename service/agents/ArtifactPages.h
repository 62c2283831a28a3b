#pragma once

#include <QString>
#include <vector>

namespace service {

struct PageChoice {
    QString title;
    QString detail;
    QString price;
};

/// An example of an agent's page, on which people choose one of several options. It posts the choice to the
/// program, and shows whether it was accepted.
QString choicePage(const QString& title, const QString& introduction, const std::vector<PageChoice>& choices);
/// The same page after the choice.
QString donePage(const QString& title, const QString& text);

} // namespace service
