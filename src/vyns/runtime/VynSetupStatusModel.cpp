#include "VynSetupStatusModel.h"

void VynSetupStatusModel::begin() {
    const auto is = [this](VynComputer::State state) { return computer->state == state; };
    const auto tells = [this] { return inDetails || computer->showInChat; };
    working.setBinding(
        [this, is] { return is(VynComputer::SettingUp) || (is(VynComputer::Checking) && inDetails); });
    text.setBinding([this, tells]() -> QString {
        switch (computer->state) {
        case VynComputer::Checking:
            return inDetails ? tr("Checking…") : QString();
        case VynComputer::SettingUp:
            return tr("Setting up…");
        case VynComputer::RetryCloud:
            return tr("Setup failed.");
        case VynComputer::Problem:
            return tells() ? computer->problem : QString();
        default:
            return {};
        }
    });
    needsTool.setBinding([is, tells] { return is(VynComputer::Available) && tells(); });
    action.setBinding([this, tells]() -> QString {
        switch (computer->state) {
        case VynComputer::Available:
            return needsTool && computer->read_localSetup()->stage == LocalSetup::Ready
                       ? tr("Set up on this computer")
                       : QString();
        case VynComputer::RetryCloud:
            return tr("Set up again");
        case VynComputer::Problem:
            return tells() ? tr("Retry") : QString();
        default:
            return {};
        }
    });
}

void VynSetupStatusModel::act() {
    switch (computer->state) {
    case VynComputer::Available:
        return computer->connectHere();
    case VynComputer::RetryCloud:
        return computer->retryCloud();
    case VynComputer::Problem:
        return computer->retry();
    default:
        break;
    }
}

#include "moc_VynSetupStatusModel.cpp"
