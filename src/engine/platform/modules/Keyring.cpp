// The secret service through libsecret.
#include "engine/platform/Keyring.h"

#include <libsecret/secret.h>

#include <future>
#include <memory>
#include <thread>

namespace sixfold {
namespace {

void (*warn)(std::string_view text);
constexpr auto kPatience = std::chrono::seconds(1);
constexpr const char *kFolder = "folder", *kName = "name";
constexpr SecretSchema kSchema{"sixfold.Credential",
                               SECRET_SCHEMA_NONE,
                               {{kFolder, SECRET_SCHEMA_ATTRIBUTE_STRING}, {kName, SECRET_SCHEMA_ATTRIBUTE_STRING}}};

struct Released {
  void operator()(void* object) const { g_object_unref(object); }
  void operator()(GHashTable* table) const { g_hash_table_unref(table); }
  void operator()(SecretValue* value) const { secret_value_unref(value); }
  void operator()(GList* objects) const { g_list_free_full(objects, g_object_unref); }
};
template <class T>
using Owned = std::unique_ptr<T, Released>;

// libsecret opens the prompt of a service that wants a password. For this kind of service every prompt fails instead.
GType ServiceWithoutPrompts() {
  static const GType type = [] {
    const auto refuse = [](void* type, void*) {
      static_cast<SecretServiceClass*>(type)->prompt_sync = [](SecretService*, SecretPrompt*, GCancellable*,
                                                               const GVariantType*, GError** error) -> GVariant* {
        g_set_error_literal(error, SECRET_ERROR, SECRET_ERROR_IS_LOCKED, "it would ask for a password");
        return nullptr;
      };
    };
    return g_type_register_static_simple(SECRET_TYPE_SERVICE, "SixfoldSecretService", sizeof(SecretServiceClass),
                                         refuse, sizeof(SecretService), nullptr, GTypeFlags(0));
  }();
  return type;
}

// Without one, GLib would start a bus of its own.
bool HasSessionBus() {
  if (const char* address = g_getenv("DBUS_SESSION_BUS_ADDRESS")) return *address;
  const std::string socket = std::string(g_get_user_runtime_dir()) + "/bus";
  return g_file_test(socket.c_str(), G_FILE_TEST_EXISTS);
}

// The events of one thread. Those that are left at its end hold the connection, and the game runs no GLib loop that
// would take them.
class EventsOfThread {
 public:
  EventsOfThread() { g_main_context_push_thread_default(context_); }
  ~EventsOfThread() {
    while (g_main_context_iteration(context_, false)) {
    }
    g_main_context_pop_thread_default(context_);
    g_main_context_unref(context_);
  }
  EventsOfThread(const EventsOfThread&) = delete;
  EventsOfThread& operator=(const EventsOfThread&) = delete;

 private:
  GMainContext* const context_ = g_main_context_new();
};

// A connection for one question.
class Session {
 public:
  Session() {
    if (!HasSessionBus()) {
      Fail("there is no session bus");
      return;
    }
    bus_.reset(g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, &error_));
    if (!bus_) return;
    g_dbus_connection_set_exit_on_close(bus_.get(), false);  // the game goes on when the bus ends
    service_.reset(
        secret_service_open_sync(ServiceWithoutPrompts(), nullptr, SECRET_SERVICE_OPEN_SESSION, nullptr, &error_));
  }
  ~Session() { g_clear_error(&error_); }
  Session(const Session&) = delete;
  Session& operator=(const Session&) = delete;
  std::string Error() const { return error_ ? error_->message : ""; }

  std::optional<std::string> Find(const Keyring::Entry& entry) {
    const Owned<GList> items = Search(entry);
    if (error_) return std::nullopt;
    if (!items) return OpenCollection() ? std::optional("") : std::nullopt;  // a locked one may hide its entries
    const Owned<SecretValue> value(secret_item_get_secret(SECRET_ITEM(items->data)));
    const char* text = value ? secret_value_get_text(value.get()) : nullptr;
    if (text) return text;
    Fail("the entry is locked");
    return std::nullopt;
  }

  // Returns what the service has then.
  std::optional<std::string> Keep(const Keyring::Entry& entry, const std::string& value) {
    const Owned<SecretCollection> collection = OpenCollection();
    if (!collection) return std::nullopt;
    const Owned<GList> old = Search(entry);
    for (GList* item = old.get(); item && !error_; item = item->next)
      secret_item_delete_sync(SECRET_ITEM(item->data), nullptr, &error_);
    if (!value.empty() && !error_) {
      const std::string label = "六人行冒险团 (" + entry.folder + ")";
      const Owned<SecretValue> secret(secret_value_new(value.data(), gssize(value.size()), "text/plain"));
      Owned<SecretItem>(secret_item_create_sync(collection.get(), &kSchema, Attributes(entry).get(), label.c_str(),
                                                secret.get(), SECRET_ITEM_CREATE_NONE, nullptr, &error_));
    }
    return Find(entry);
  }

 private:
  void Fail(const char* why) {
    if (!error_) g_set_error_literal(&error_, SECRET_ERROR, SECRET_ERROR_IS_LOCKED, why);
  }

  // The default one, where new entries go. Null unless it is unlocked.
  Owned<SecretCollection> OpenCollection() {
    if (!service_ || error_) return nullptr;
    Owned<SecretCollection> found(secret_collection_for_alias_sync(service_.get(), SECRET_COLLECTION_DEFAULT,
                                                                   SECRET_COLLECTION_NONE, nullptr, &error_));
    if (found && !secret_collection_get_locked(found.get())) return found;
    Fail(found ? "the default collection is locked" : "there is no default collection");
    return nullptr;
  }

  static Owned<GHashTable> Attributes(const Keyring::Entry& entry) {
    return Owned<GHashTable>(
        secret_attributes_build(&kSchema, kFolder, entry.folder.c_str(), kName, entry.name.c_str(), nullptr));
  }

  Owned<GList> Search(const Keyring::Entry& entry) {
    if (!service_ || error_) return nullptr;
    constexpr auto kFlags = SecretSearchFlags(SECRET_SEARCH_ALL | SECRET_SEARCH_LOAD_SECRETS);  // and no unlocking
    return Owned<GList>(
        secret_service_search_sync(service_.get(), &kSchema, Attributes(entry).get(), kFlags, nullptr, &error_));
  }

  const EventsOfThread events_;
  GError* error_ = nullptr;  // the first one: nothing is asked after it
  Owned<GDBusConnection> bus_;
  Owned<SecretService> service_;
};

struct Answer {
  std::optional<std::string> value;
  std::string error;
};

// On a thread, which is left behind when it takes too long: GLib can't be interrupted while it greets the bus. What it
// may still write by then is also in the caller's file, which counts more.
template <class F>
std::optional<std::string> AskInTime(F question) {
  std::packaged_task<Answer()> task([question] {
    Session session;
    Answer answer{question(session)};
    answer.error = session.Error();
    return answer;
  });
  std::future<Answer> coming = task.get_future();
  std::thread(std::move(task)).detach();
  const bool inTime = coming.wait_for(kPatience) == std::future_status::ready;
  Answer answer = inTime ? coming.get() : Answer{.error = "it takes too long"};
  if (!answer.error.empty()) warn("系统密钥环不可用: " + answer.error);
  return answer.value;
}

struct SecretServiceKeyring : Keyring {
  std::optional<std::string> Find(const Entry& entry) override {
    return AskInTime([entry](Session& session) { return session.Find(entry); });
  }
  bool Keep(const Entry& entry, const std::string& value) override {
    return AskInTime([=](Session& session) { return session.Keep(entry, value); }) == value;
  }
};

}  // namespace
}  // namespace sixfold

extern "C" sixfold::Keyring* OpenKeyring(void (*warn)(std::string_view)) {
  sixfold::warn = warn;
  return new sixfold::SecretServiceKeyring;
}
