#pragma once

class Service;

namespace service {

// Each adds the requests of one area of the API.
void serveSignIn(Service& service);
void serveSignInPages(Service& service);
void serveProfiles(Service& service);
void serveSettings(Service& service);
void serveConversations(Service& service);
void serveMessages(Service& service);
void serveDecisions(Service& service);
void serveSearch(Service& service);
void serveMedia(Service& service);

} // namespace service
