#pragma once

#include "Fields.h"
#include "Observed.h"

#include <QAbstractListModel>
#include <QHash>
#include <QStringList>
#include <QtQml/qqmlregistration.h>
#include <algorithm>
#include <array>
#include <functional>
#include <memory>
#include <vector>

/// The base class of `RowModel`, and its type in views: `required property RowModelBase rows`.
class RowModelBase : public QAbstractListModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Lists come from the models that fill them")
    DERIVED(int, count)

public:
    int rowCount(const QModelIndex& parent = {}) const override;

protected:
    using Item = std::shared_ptr<void>;

    /// Sorts the rows by these numbers, one for each row. Removes rows with the number -1.
    void arrange(std::vector<int> places);
    /// Returns the number of inserted rows.
    int insert(int at, std::vector<Item> added);

    std::vector<Item> items;

private:
    void removeGone(std::vector<int>& places);
};

/// Declares a list of rows as a property of a view's model. `Type` must be an alias, because a macro can't
/// take a type with a comma.
#define ROWS(Type, name)                                                                                     \
    Q_PROPERTY(RowModelBase* name READ read_##name CONSTANT)                                                 \
public:                                                                                                      \
    RowModelBase* read_##name() {                                                                            \
        return &name;                                                                                        \
    }                                                                                                        \
    Type name;

/// A list model whose rows are described records with an id. A new list only inserts, removes, moves and
/// changes the rows that differ, so that views keep their position and their delegates.
///     struct Row { QString id; QString title; };
///     BOOST_DESCRIBE_STRUCT(Row, (), (id, title))
///     RowModel<Row, &Row::id> rows;
/// Each field is a role with the same name. An empty optional is undefined, an enum is its number, and a
/// record within a row is an object with its fields. Gadgets aren't converted.
template <class Row, auto identity>
class RowModel final : public RowModelBase {
public:
    using Identity = std::remove_cvref_t<std::invoke_result_t<decltype(identity), const Row&>>;

    /// If several rows have the same id, only the first one is used.
    void set(std::vector<Row> rows);
    const Row& at(int row) const { return rowOf(items[size_t(row)]); }
    /// Returns -1 if no row has this id.
    int indexOf(const Identity& id) const;

    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

private:
    static Row& rowOf(const Item& item) { return *static_cast<Row*>(item.get()); }
    bool hasOrderOf(const std::vector<Row>& rows) const;
    void change(int at, Row&& next);
};

template <class T>
concept Gadget = requires { T::staticMetaObject; };

/// Converts the value of a field for QML.
template <class T>
QVariant variantOf(const T& value) {
    if constexpr (isOptional<T>) {
        return value ? variantOf(*value) : QVariant();
    } else if constexpr (std::is_enum_v<T>) {
        return int(value);
    } else if constexpr (isDescribed<T> && !Gadget<T>) {
        QVariantMap fields;
        eachField<T>([&](auto field) { fields.insert(field.name, variantOf(value.*field.pointer)); });
        return fields;
    } else if constexpr (std::ranges::range<T> && !std::is_convertible_v<T, QVariant>) {
        QVariantList list;
        for (const auto& element : value)
            list.append(variantOf(element));
        return list;
    } else {
        return QVariant::fromValue(value);
    }
}

template <class Row, auto identity>
void RowModel<Row, identity>::set(std::vector<Row> rows) {
    if (!hasOrderOf(rows)) {
        QHash<Identity, int> places;
        std::erase_if(rows, [&](const Row& row) {
            const auto& id = std::invoke(identity, row);
            if (places.contains(id))
                return true;
            places.insert(id, int(places.size()));
            return false;
        });
        std::vector<int> kept;
        for (int row = 0; row < rowCount(); ++row)
            kept.push_back(places.value(std::invoke(identity, at(row)), -1));
        arrange(std::move(kept));
    }

    // The existing rows are in the right order now. Update them, and insert the new rows between them.
    std::vector<Item> added;
    int row = 0;
    for (auto& next : rows) {
        if (row < rowCount() && std::invoke(identity, at(row)) == std::invoke(identity, next)) {
            row += insert(row, std::exchange(added, {}));
            change(row++, std::move(next));
        } else {
            added.push_back(std::make_shared<Row>(std::move(next)));
        }
    }
    insert(row, std::move(added));
    count = rowCount();
}

template <class Row, auto identity>
bool RowModel<Row, identity>::hasOrderOf(const std::vector<Row>& rows) const {
    return std::ranges::equal(
        items, rows, {}, [](const Item& item) { return std::invoke(identity, rowOf(item)); }, identity);
}

template <class Row, auto identity>
void RowModel<Row, identity>::change(int at, Row&& next) {
    Row& row = rowOf(items[size_t(at)]);
    QList<int> roles;
    int role = Qt::UserRole;
    eachField<Row>([&](auto field) {
        if (!(row.*field.pointer == next.*field.pointer))
            roles.append(role);
        ++role;
    });
    if (roles.isEmpty())
        return;
    row = std::move(next);
    const auto place = index(at);
    Q_EMIT dataChanged(place, place, roles);
}

template <class Row, auto identity>
int RowModel<Row, identity>::indexOf(const Identity& id) const {
    const auto found =
        std::ranges::find(items, id, [](const Item& item) { return std::invoke(identity, rowOf(item)); });
    return found == items.end() ? -1 : int(found - items.begin());
}

template <class Row, auto identity>
QVariant RowModel<Row, identity>::data(const QModelIndex& index, int role) const {
    static constexpr auto readers = []<template <class...> class List, class... Field>(List<Field...>) {
        return std::array{+[](const Row& row) { return variantOf(row.*Field::pointer); }...};
    }(Fields<Row>());
    const auto field = size_t(role - Qt::UserRole);
    return index.isValid() && field < readers.size() ? readers[field](at(index.row())) : QVariant();
}

template <class Row, auto identity>
QHash<int, QByteArray> RowModel<Row, identity>::roleNames() const {
    QHash<int, QByteArray> names;
    eachField<Row>([&](auto field) { names.insert(Qt::UserRole + int(names.size()), field.name); });
    return names;
}
