/*
 * Classifies the connection in two steps: the kernel tells which of the device's own addresses
 * would be used towards a far destination, then the interface holding that address is found and
 * judged by its name and its sysfs entry. IPv4 is tried first, IPv6 only when that gives no
 * interface. Nothing is cached, so each Look() sees the present state.
 */
#include "engine/platform/Network.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <fstream>
#include <memory>
#include <string>
#include <string_view>

namespace sixfold {
namespace {

// The interface that a packet to the outside address would take; "" when there is no way.
// Connecting a datagram socket looks up the way and sends nothing.
template <class Address, class Part>
std::string WayTo(const char* text, Address outside, Part Address::* part) {
  const int family = reinterpret_cast<const sockaddr&>(outside).sa_family;
  inet_pton(family, text, &(outside.*part));
  const int probe = socket(family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  if (probe == -1) return "";
  Address own{};
  socklen_t length = sizeof own;
  // connect() makes the kernel choose a route and with it a source address, which getsockname()
  // then reads into own.
  const bool found = connect(probe, reinterpret_cast<const sockaddr*>(&outside), sizeof outside) == 0 &&
                     getsockname(probe, reinterpret_cast<sockaddr*>(&own), &length) == 0;
  close(probe);

  ifaddrs* list = nullptr;
  if (!found || getifaddrs(&list) != 0) return "";
  const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> freed(list, freeifaddrs);
  for (const ifaddrs* at = list; at; at = at->ifa_next) {
    // An interface can be listed without an address, and the family must match before the cast
    // below is valid.
    if (!at->ifa_addr || at->ifa_addr->sa_family != family || (at->ifa_flags & IFF_LOOPBACK)) continue;
    const auto& address = reinterpret_cast<const Address&>(*at->ifa_addr);
    // Only the address part is compared, since own also holds the port that the kernel gave the
    // probe.
    if (std::memcmp(&(address.*part), &(own.*part), sizeof(Part)) == 0) return at->ifa_name;
  }
  return "";
}

// Both addresses are kept free for examples: any other far one has the same way.
std::string WayOut() {
  const sockaddr_in outside{.sin_family = AF_INET, .sin_port = htons(443)};
  if (std::string name = WayTo("192.0.2.1", outside, &sockaddr_in::sin_addr); !name.empty()) return name;
  const sockaddr_in6 outside6{.sin6_family = AF_INET6, .sin6_port = htons(443)};
  return WayTo("2001:db8::1", outside6, &sockaddr_in6::sin6_addr);
}

bool IsCarrier(const std::string& name) {
  for (const std::string_view start : {"ww", "ppp", "rmnet", "ccmni"})
    if (name.starts_with(start)) return true;
  // An interface with another name can still declare itself here; a file that can't be opened
  // yields no lines, hence false.
  std::ifstream about("/sys/class/net/" + name + "/uevent");
  for (std::string line; std::getline(about, line);)
    if (line == "DEVTYPE=wwan") return true;
  return false;
}

class DeviceNetwork : public Network {
 public:
  Reach Look() override {
    const std::string name = WayOut();
    if (name.empty()) return Reach::None;
    return IsCarrier(name) ? Reach::Carrier : Reach::LocalArea;
  }
};

}  // namespace

Network& Network::Real() {
  static DeviceNetwork network;
  return network;
}

}  // namespace sixfold
