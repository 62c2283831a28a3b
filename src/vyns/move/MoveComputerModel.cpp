#include "MoveComputerModel.h"

void MoveComputerModel::begin() {
    if (asked)
        source = computer->placement.value();
    else
        source.setBinding([this] { return computer->placement.value(); });
    possible.setBinding([this] { return source.value().has_value(); });
    leadsHere.setBinding([this] { return source.value() && source.value()->movesHere(); });
}

void MoveComputerModel::start() {
    if (possible)
        computer->move(*source.value());
}

#include "moc_MoveComputerModel.cpp"
