#include "MoveComputerModel.h"

void MoveComputerModel::begin() {
    if (asked)
        source = computer->placement.value();
    else
        source.setBinding([this] { return computer->placement.value(); });
    movesToThisComputer.setBinding([this] { return source.value() && source.value()->movesHere(); });
}

void MoveComputerModel::start() {
    if (const auto from = source.value())
        computer->move(*from);
}

#include "moc_MoveComputerModel.cpp"
