// The start and the end of Host: what it reads from the game's files and from its own folder, and the records of its runs.

#include <fcntl.h>
#include <sys/stat.h>

#include <algorithm>
#include <filesystem>

#include "engine/data/Files.h"
#include "engine/data/Log.h"
#include "engine/gameserver/Secrets.h"
#include "engine/object/Guard.h"
#include "game/net/AccountRules.h"
#include "server/Deletion.h"
#include "server/Goods.h"
#include "server/Host.h"
#include "server/JsonFiles.h"
#include "server/Keys.h"
#include "server/Realms.h"
#include "server/Rewards.h"

namespace server {

namespace {

std::string DatabaseIn(const std::string& p_folder) { return p_folder + "/storage.db"; }

// Returns the server's certificate, which is created once, so that clients recognise the server.
std::string CertificateIn(const std::string& p_folder) {
    const std::string file = p_folder + "/certificate.pem";
    if (!Files::Exists(file)) Files::Write(file, MakeCertificate());
    return Files::Read(file);
}

// Creates the folder if necessary. It contains secrets, so only the owner can access a new one. An existing folder keeps its permissions.
const std::string& OwnFolder(const std::string& p_folder) {
    if (Files::Exists(p_folder)) return p_folder;
    Files::MakeFolder(p_folder);
    std::filesystem::permissions(p_folder, std::filesystem::perms::owner_all);
    return p_folder;
}

// Reads the realms that come with the game. They are public, and their records define whether players can build there.
std::map<std::string, Table, std::less<>> ReadRealms(const std::string& p_file) {
    constexpr int NOBODY = -1, EVERYBODY = 3;
    std::map<std::string, Table, std::less<>> realms;
    if (!Files::Exists(p_file)) return realms;
    ForEachRecord(p_file, [&](const std::string& p_id, const Table& p_record) {
        const Table& realm = p_record.begin()->second.As<Table>();
        realms[p_id] = {{"room", realm.Get<std::string>("sfsRoomName")},
                        {"chunkSize", realm.Get<int>("chunkSize", 32)},
                        {Key::PERMISSION, EVERYBODY},
                        {Key::BUILDER_PERMISSION, realm.Get<bool>("isAllowGlobalBuilder", false) ? EVERYBODY : NOBODY},
                        {Key::MACHINE_PERMISSION, realm.Get<bool>("isAllowMachineBuilder", false) ? EVERYBODY : NOBODY},
                        {Key::TERRAFROM_PERMISSION, realm.Get<bool>("isAllowTerraform", false) ? EVERYBODY : NOBODY}};
    });
    return realms;
}

// Opens the rooms of the realms that come with the game, which stay open while nobody is in them.
void OpenShippedRealms(Zone& p_zone) {
    for (const auto& [id, realm] : p_zone.shippedRealms) {
        RoomSettings settings;
        settings.name = realm.Get<std::string>("room");
        if (settings.name.empty() || p_zone.FindRoom(settings.name)) continue;
        settings.maxUsers = 200;
        settings.maxVariables = 1000;
        p_zone.Open(settings).isPermanent = true;
    }
}

// Loads the lists of bad words that come with the game, and then the host's own, which are skipped if they are faulty.
void LoadBadWords(WordFilter& p_filter, const std::string& p_folder) {
    for (const std::string& folder : {std::string("assets/Texts/BWF"), p_folder + "/words"}) {
        const auto load = [&](const char* p_list, std::size_t (WordFilter::*p_load)(std::string_view)) {
            const std::string file = Text(folder, "/", p_list, ".txt");
            if (Files::Exists(file)) Guard(file.c_str(), [&] { (p_filter.*p_load)(Files::Read(file)); });
        };
        load("leet", &WordFilter::LoadLeet);
        load("black", &WordFilter::LoadBlack);
        load("white", &WordFilter::LoadWhite);
    }
}

Account FindAccount(const Storage& p_storage, const std::string& p_name) {
    if (const std::optional<Account> account = Account::Find(p_storage, p_name)) return *account;
    throw std::invalid_argument(Text("there is no account ", p_name, "; leave out the option that names it until it is registered"));
}

// Devices that have logged in with the old password are no longer known.
void SetPassword(Storage& p_storage, const std::string& p_name, const std::string& p_password) {
    Account account = FindAccount(p_storage, p_name);
    if (!game::AccountRules::CheckPassword(p_password).empty())
        throw std::invalid_argument("a password has 8 to 15 characters, among them a letter, a digit and a sign");
    account.passwordHash = HashPassword(p_password);
    account.deviceKey = "";
    account.Write(p_storage);
}

// Reads the host's changes to the shop. One that clients cannot read is logged and left out, since it would cost them the whole list.
Table ReadShop(const std::string& p_file) {
    const auto check = [](const Table& p_changes) {  // the fields that the client's ShopManager.cpp reads
        for (const char* number : {Key::PRICE, Key::DISCOUNT}) p_changes.Get(number, 0.f);
        for (const char* count : {Key::TYPE, Key::REWARD, Key::REWARD_COIN}) p_changes.Get(count, 0);
        for (const char* time : {Key::START_TIMER, Key::END_TIMER}) p_changes.Get(time, std::int64_t{0});
        for (const char* flag : {Key::PURCHASABLE, Key::NON_CONSUMABLE, Key::IS_FEATURED, Key::IS_NEW, Key::SALE, Key::COMING_SOON})
            p_changes.Get(flag, false);
        for (const char* text : {Key::NAME, Key::REWARD_ITEM, Key::LOCATION}) p_changes.Get<std::string>(text);
        p_changes.Get(Key::STORES, std::vector<std::string>());
    };
    Table shop;
    for (const auto& [item, changes] : ReadOptionalFile(p_file))
        Guard(Text("Shop.json: ", item), [&] {
            check(changes.As<Table>());
            shop[item] = changes;
        });
    return shop;
}

// Logs which items in the host's own files do not exist. The shop leaves them out, and their codes are refused.
void ReportUnknownItems(const Table& p_shop, const Table& p_codes) {
    const auto report = [](const char* p_file, const std::string& p_item) {
        if (!Goods::All().contains(p_item)) WriteLog(LogLevel::ERROR, Text(p_file, ": there is no item ", p_item));
    };
    for (const auto& [item, changes] : p_shop) report("Shop.json", item);
    for (const auto& [code, rewards] : p_codes)
        Guard(Text("Codes.json: ", code).c_str(), [&] {
            for (const Table& reward : rewards.As<std::vector<Table>>())
                if (Reward::FromTable(reward).type == Reward::Type::ITEM) report("Codes.json", reward.Get<std::string>(Key::ITEM_ID));
        });
}

// Identifies the database file by its inode and birth time, which a copy does not share. Empty where the file system keeps no birth times.
std::string IdentityOf(const std::string& p_file) {
    struct statx found {};
    if (statx(AT_FDCWD, p_file.c_str(), 0, STATX_INO | STATX_BTIME, &found) != 0 || !(found.stx_mask & STATX_BTIME)) return "";
    return Text(found.stx_ino, " ", found.stx_btime.tv_sec, " ", found.stx_btime.tv_nsec);
}

// Stores that the server starts or ends now, and returns all such times.
std::vector<std::int64_t> RecordRun(Storage& p_storage, const std::string& p_folder, std::vector<std::int64_t> p_times) {
    constexpr std::size_t MAX_COUNT = 1000;
    if (p_times.size() >= MAX_COUNT) p_times.erase(p_times.begin(), p_times.begin() + 2);
    p_times.push_back(p_times.empty() ? Now() : std::max(Now(), p_times.back() + 1));
    p_storage.Write("server", "runs", {{"times", Value::List(p_times.begin(), p_times.end())}, {"file", IdentityOf(DatabaseIn(p_folder))}});
    return p_times;
}

// If the last run has no end, the server has crashed, or this is a copy that was made while it was running. After a crash the run ends now: clients
// keep what they have cached during it. Where no copy can be told from its original, a game's own server is taken for one that has crashed, together
// with the game.
std::vector<std::int64_t> RecordStart(Storage& p_storage, const ServerOptions& p_options) {
    const Table runs = p_storage.Read("server", "runs");
    const std::string file = IdentityOf(DatabaseIn(p_options.folder));
    const bool isCopy = file.empty() ? p_options.isForOthers : file != runs.Get<std::string>("file");
    auto times = runs.Get("times", std::vector<std::int64_t>());
    if (times.empty()) times = {Now(), Now()};  // runs were not recorded before this time
    if (times.size() % 2 == 1 && isCopy) times.pop_back();
    else if (times.size() % 2 == 1) times = RecordRun(p_storage, p_options.folder, std::move(times));
    return RecordRun(p_storage, p_options.folder, std::move(times));
}

}  // namespace

Host::Host(Loop& p_loop, const ServerOptions& p_options)
    : loop(p_loop),
      folder(p_options.folder),
      lock(OwnFolder(folder), Text("A game or another game server uses the folder ", folder, ". Please close that first.")),
      storage(DatabaseIn(folder), p_loop, [this] { OnSynced(); }),
      pages(p_options.folder),
      listener(p_loop, p_options.port, p_options.isForOthers, CertificateIn(p_options.folder),
               [this](std::unique_ptr<Stream> p_stream) { Accept(std::move(p_stream)); }),
      quick(std::make_unique<Datagrams>(p_loop, port(), p_options.isForOthers,
                                        [this](const std::string& p_address, std::string_view p_bytes) { OnDatagram(p_address, p_bytes); })),
      passwordQueue(p_loop) {
    OpenReaders();
    if (p_options.signUpsPerHour > 0) zone.signUps.emplace(p_options.signUpsPerHour, p_options.signUpsPerHour / 3600.0);
    EditStorage(Account::CompleteEmailIndex);
    EditStorage([&](Storage& p_storage) { zone.runs = RecordStart(p_storage, p_options); });
    EditStorage([&](Storage& p_storage) { DeleteAccounts(p_storage, p_options.deleted); });
    for (const auto& [name, password] : p_options.passwords) EditStorage([&](Storage& p_storage) { SetPassword(p_storage, name, password); });
    for (const std::string& name : p_options.players) GiveRight(name, Right::PLAYER);
    for (const std::string& name : p_options.moderators) GiveRight(name, Right::MODERATOR);
    for (const std::string& name : p_options.administrators) GiveRight(name, Right::ADMINISTRATOR);
    LoadBadWords(zone.badWords, folder);
    zone.shop = ReadShop(p_options.folder + "/Shop.json");
    zone.shopWindow.Load(p_options.shop);
    zone.codes = ReadOptionalFile(p_options.folder + "/Codes.json");
    ReportUnknownItems(zone.shop, zone.codes);
    zone.events.Load(p_options.events);
    zone.onClose = [this](const Room& p_room) { Realm::KeepStrokes(storage, p_room); };
    zone.shippedRealms = ReadRealms(p_options.realms);
    OpenShippedRealms(zone);
    Tick();
    CollectGarbage();
}

void Host::GiveRight(const std::string& p_name, Right p_right) {
    Account account = FindAccount(storage, p_name);
    account.right = p_right;
    account.Write(storage);
    storage.Commit();
}

void Host::SayGoodbye() {
    for (const auto& [id, connection] : connections) connection->SayGoodbye(DisconnectReason::UNKNOWN);
    Guard("recordEnd", [this] { EditStorage([this](Storage& p_storage) { RecordRun(p_storage, folder, zone.runs); }); });
}

void Host::OpenReaders() {
    constexpr int COUNT = 2;
    for (int i = 0; i < COUNT; ++i) readers.emplace_back(DatabaseIn(folder));
}

}  // namespace server
