#include "CallPeer.h"

#include "PeerConnection.h"

CallPeerFailure::CallPeerFailure(Kind kind)
    : kind(kind) {}

QString CallPeerFailure::description() const {
    return CallPeer::tr("The call couldn’t connect.");
}

CallPeer::CallPeer(Setup setup)
    : connection(std::make_shared<PeerConnection>(this, std::move(setup))) {
    connection->open();
}

CallPeer::~CallPeer() {
    close();
}

Task<QString> CallPeer::offer() {
    return connection->offer(true);
}

Task<QString> CallPeer::answer(QString offer) {
    return connection->answer(std::move(offer));
}

Task<QString> CallPeer::voiceOffer() {
    return connection->offer(false);
}

Task<> CallPeer::apply(QString answer) {
    return connection->apply(std::move(answer));
}

bool CallPeer::awaitsAnswer() const {
    return connection->awaitsAnswer;
}

void CallPeer::setCamera(CallCamera* camera) {
    connection->setCamera(camera);
}

void CallPeer::setMuted(bool muted) {
    connection->setMuted(muted);
}

Task<CallPeer::AudioBytes> CallPeer::audioBytes() {
    co_return connection->audioBytes();
}

void CallPeer::openChannel(QString label) {
    connection->label = label.toUtf8();
}

bool CallPeer::send(const QByteArray& text) {
    return connection->send(text);
}

void CallPeer::close() {
    connection->close();
}

#include "moc_CallPeer.cpp"
