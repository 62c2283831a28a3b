#pragma once

#include <QString>
#include <vector>

namespace service {

struct PageChoice {
    QString title;
    QString detail;
    QString price;
};

/// A page that lets somebody choose one of several things, as an agent would build it. It tells the program
/// of the choice and shows whether it was taken.
QString choicePage(const QString& title, const QString& introduction, const std::vector<PageChoice>& choices);
/// What such a page turns into when the choice is made.
QString donePage(const QString& title, const QString& text);

} // namespace service
