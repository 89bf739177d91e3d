local function map() return find("Game21Node").map end

local spoiled -- the dish into which a wrong food went: that happens once, or it would never be served
local function right()
    local next = map():Next()
    if next and next.name == "Pot" and visible("Button/Fire", next:Parent()) then
        spoiled = playing().level .. " " .. playing().right
    end
    return next
end

play_game(21, "小厨房", {
    right = right,
    wrong = function()
        local all, next = {}, right()
        if not next or next.name ~= "Food" or spoiled == playing().level .. " " .. playing().right then return all end
        for _, food in ipairs(find_all("Offer/Foods/Food")) do
            if food ~= next then all[#all + 1] = food end
        end
        return all
    end,
    glance = function() return visible("LargeKitchen") and 3 or 0 end, -- The menus hang in another view.
})
