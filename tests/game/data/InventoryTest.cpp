/*
 * Checks the counting rules of the inventories: the limit of slots, items without limit, data kept
 * for single units, and machines of which there is one for each id. The tests call an inventory
 * directly and compare the returned status, the amounts and the number of change notices.
 */
#include <gtest/gtest.h>

#include "game/data/BasicInventory.h"
#include "game/data/MachineInventory.h"

namespace game::inventory_test {

// Makes the base class usable on its own and counts its notices. A notice stands for a call that
// changed something, not for a unit: adding three Wood at once raises the count by one.
class Bag : public BasicInventory<BasicInventoryItem> {
public:
    int changes = 0;

private:
    void NotifyItemAmountChanged(const BasicInventoryItem&) override { ++changes; }
};

// Registers two materials with the shared ItemManager, because an inventory looks up its items
// there by id. The bag is new for each test.
class InventoryTest : public testing::Test {
protected:
    InventoryTest() {
        for (const char* id : {"Wood", "Endless"}) {
            const auto item = std::make_shared<ItemVO>(ItemType::MATERIAL);
            item->id = id;
            item->isUnlimitedAmount = item->id == "Endless";
            ItemManager::AddItem(item);
        }
    }
    Bag bag;
};

using enum InventoryActionStatus;

TEST_F(InventoryTest, FillsItsSlots) {
    bag.SetMaxSlots(3);
    // With false, all five have to fit into the three slots or none is taken. With true, as many
    // as fit are taken, here three.
    EXPECT_EQ(bag.AddItem("Wood", 5, false), FAIL_FULL);
    EXPECT_EQ(bag.changes, 0);
    EXPECT_EQ(bag.AddItem("Wood", 5, true), SUCCESS);
    EXPECT_EQ(bag.GetItemAmount("Wood"), 3);
    EXPECT_TRUE(bag.isFull());
    EXPECT_EQ(bag.RemoveItem("Wood", 4, true), FAIL_NOT_ENOUGH);
    EXPECT_EQ(bag.RemoveItem("Wood", 3, true), SUCCESS);
    EXPECT_EQ(bag.totalItems(), 0);
    EXPECT_TRUE(bag.allItems().empty());
    // One addition and one removal; the two refused calls gave no notice.
    EXPECT_EQ(bag.changes, 2);
}

// The first addition succeeds although five exceed the three slots, and the amount ends at 3.
// Adding again also succeeds but changes nothing, and a removal answers NONE, so there is one
// notice in all.
TEST_F(InventoryTest, UnlimitedItemsNeverChange) {
    bag.SetMaxSlots(3);
    EXPECT_EQ(bag.AddItem("Endless", 5, false), SUCCESS);
    EXPECT_EQ(bag.AddItem("Endless", 5, false), SUCCESS);
    EXPECT_EQ(bag.RemoveItem("Endless", 1, true), NONE);
    EXPECT_EQ(bag.GetItemAmount(ItemType::MATERIAL), 3);
    EXPECT_EQ(bag.changes, 1);
}

TEST_F(InventoryTest, KeepsPerUnitData) {
    bag.AddItem("Wood", Table{{"n", "first"}});
    bag.AddItem("Wood", Table{{"n", "second"}});
    Bag copy;
    copy.Load(bag.SaveString());
    Table data;
    // The unit added last comes back first. One Wood is left after both reads, so just one of the
    // two calls takes its unit out.
    EXPECT_EQ(copy.GetItem("Wood", data, true, true), SUCCESS);
    EXPECT_EQ(data.Get<std::string>("n"), "second");
    EXPECT_EQ(copy.GetItem("Wood", data, false, false), SUCCESS);
    EXPECT_EQ(data.Get<std::string>("n"), "first");
    EXPECT_EQ(copy.GetItemAmount("Wood"), 1);
}

TEST(MachineInventoryTest, KeepsOneOfEachInItsPlace) {
    MachineInventory machines;
    // The second "a" replaces the data of the first but not its place in front of "b". The text
    // "new" is no picture, so there is no texture.
    machines.Load({Table{{"i", "a"}, {"d", "old"}}, Table{{"i", "b"}, {"d", ""}}, Table{{"i", "a"}, {"d", "new"}}});
    ASSERT_EQ(machines.GetAllMachines().size(), 2u);
    EXPECT_EQ(machines.GetAllMachines()[0]->data, "new");
    EXPECT_FALSE(machines.GetMachine("a")->texture());
}

}  // namespace game::inventory_test
