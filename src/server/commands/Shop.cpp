// The shop: purchases and gifts for coins. A response contains the new totals, and a refusal names the purchase.

#include <algorithm>

#include "server/Buddies.h"
#include "server/Command.h"
#include "server/Goods.h"
#include "server/Profile.h"
#include "server/Realms.h"
#include "server/Rewards.h"

namespace server {

// ---- Gifts. The notice comes at once, and again at each login, when the game asks for the shop's data, until the receiver has looked at it.

// Notifies a player of a gift. It contains their current amount of the item, since they may have used some already.
static void TellOfGift(Player& p_receiver, const Profile& p_profile, Table p_gift) {
    p_gift[Key::AMOUNT] = p_profile.CountItem(p_gift.Get<std::string>(Key::ITEM_ID));
    p_receiver.Answer(SFSCommand::PLAYER_GIFT_PURCHASE_ITEM, p_gift);
}

static void KeepGiftNotice(Storage& p_storage, const std::string& p_receiver, const Table& p_gift) {
    constexpr std::size_t MAX_COUNT = 20;
    auto gifts = p_storage.Read("giftNotices", p_receiver).Get("list", Value::List());
    if (gifts.size() == MAX_COUNT) gifts.erase(gifts.begin());
    gifts.push_back(p_gift);
    p_storage.Write("giftNotices", p_receiver, {{"list", gifts}});
}

static void TellOfKeptGifts(const Call& p_call) {
    const std::string& name = p_call.player.name;
    const auto gifts = p_call.storage.Read("giftNotices", name).Get("list", std::vector<Table>());
    if (gifts.empty()) return;
    const Profile profile(p_call.storage, name);
    for (Table gift : gifts) {
        const auto& giver = gift.Get<std::string>(Key::FRIEND);
        if (p_call.player.blocked.contains(giver)) continue;
        const std::string giverName = Profile(p_call.storage, giver).displayName;
        if (!giverName.empty()) gift[Key::NAME] = giverName;  // otherwise their account has been deleted
        TellOfGift(p_call.player, profile, gift);
    }
}

static void SeeGift(Call& p_call) {
    auto gifts = p_call.storage.Read("giftNotices", p_call.player.name).Get("list", Value::List());
    const auto isSeen = [&](const Value& p_gift) {
        const auto isSame = [&](const char* p_key) { return p_gift.As<Table>().Get<std::string>(p_key) == p_call.params.Get<std::string>(p_key); };
        return isSame(Key::ITEM_ID) && isSame(Key::FRIEND);
    };
    const auto seen = std::ranges::find_if(gifts, isSeen);
    if (seen == gifts.end()) return;
    gifts.erase(seen);
    p_call.storage.Write("giftNotices", p_call.player.name, {{"list", gifts}});
}
COMMAND(SFSCommand::PLAYER_SEE_GIFT, SeeGift)

// ---- Commands

// Returns the differences to the game's own catalogue. Each entry contains the amount, since the client's default is 1.
static Table GetShopData(Call& p_call) {
    TellOfKeptGifts(p_call);
    const std::int64_t now = Now();
    Table changed = p_call.zone.shopWindow.ListOffers(now);
    for (const auto& [id, changes] : p_call.zone.shop) changed[id] = changes;
    Value::List entries;
    for (const auto& [id, changes] : changed) {
        const auto goods = Goods::All().find(id);
        if (goods == Goods::All().end()) continue;
        Table entry = Goods::ChangesAt(p_call.zone, id, now);
        entry[Key::ID] = id;
        entry[Key::REWARD] = entry.Get(Key::REWARD, goods->second.amount);
        entries.push_back(std::move(entry));
    }
    return {{Key::DATA, entries}};
}
COMMAND(SFSCommand::PLAYER_GET_SHOP_DATA, GetShopData)

// Returns whether a player has, or can already create, as many realms as anybody may have.
static bool HasAllRealms(const Call& p_call, const Profile& p_player) {
    std::size_t count = Realm::ListOf(p_call.storage, p_player.player).size();
    for (const auto& [id, item] : Goods::All())
        if (item.realm > 0) count += static_cast<std::size_t>(p_player.CountItem(id));
    return count >= Realm::MAX_OF_PLAYER;
}

// Buys an item, and writes the receiver's profile. Returns the receiver's amount of the item, which is 0 for an egg.
static int Buy(const Call& p_call, Profile& p_buyer, Profile& p_receiver) {
    const auto& item = p_call.params.Get<std::string>(Key::ITEM_ID);
    if (p_call.params.Get<int>(Key::AMOUNT) != 1) throw Refusal(SFSErrorCode::INVALID_TRANSACTION);
    const Goods offer = Goods::FindOffer(p_call, item);
    if ((offer.isNonConsumable || offer.isUnlimited) && p_receiver.CountItem(item) > 0) throw Refusal(SFSErrorCode::PURCHASED_ITEM);
    if (offer.realm > 0 && HasAllRealms(p_call, p_receiver)) throw Refusal(SFSErrorCode::REALM_LIMIT_REACHED);
    p_buyer.AddCoins(-static_cast<int>(offer.price));
    GiveRewards(p_call, p_receiver, {Reward::Item(item, offer.amount)});
    return p_receiver.CountItem(item);
}

static Table PurchaseItem(Call& p_call) {
    return AnswerDeal(p_call, [&](Table& p_answer) {
        Profile buyer(p_call.storage, p_call.player.name);
        p_answer[Key::AMOUNT] = Buy(p_call, buyer, buyer);
        p_answer[Key::COIN] = buyer.coins();
    });
}
COMMAND(SFSCommand::PLAYER_PURCHASE_ITEM, PurchaseItem)

static Table GiftPurchaseItem(Call& p_call) {
    return AnswerDeal(p_call, [&](Table& p_answer) {
        const auto& friendName = p_call.params.Get<std::string>(Key::FRIEND);
        if (!CountsAsBuddy(p_call.storage, friendName, p_call.player.name)) throw Refusal(SFSErrorCode::BUDDY_NOT_FOUND);
        Profile buyer(p_call.storage, p_call.player.name), receiver(p_call.storage, friendName);
        Buy(p_call, buyer, receiver);
        buyer.Write();

        p_answer[Key::GIFT] = true;
        Table gift = p_answer;
        gift[Key::STATUS] = SFSStatus::IS_FROM_ANOTHER;
        gift[Key::FRIEND] = p_call.player.name;
        gift[Key::NAME] = buyer.displayName;
        KeepGiftNotice(p_call.storage, friendName, gift);
        if (Player* player = p_call.zone.FindPlayer(friendName)) TellOfGift(*player, receiver, gift);
        p_answer[Key::STATUS] = SFSStatus::IS_DONE;
        p_answer[Key::COIN] = buyer.coins();
        p_answer[Key::FRIEND] = friendName;
        p_answer[Key::NAME] = receiver.displayName;
    });
}
COMMAND(SFSCommand::PLAYER_GIFT_PURCHASE_ITEM, GiftPurchaseItem)

}  // namespace server
