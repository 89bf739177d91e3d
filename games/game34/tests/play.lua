-- Leaves that can be seen below the scroll. Who cannot read yet takes those that glow.
local function leaves(is_answer)
    return function()
        if visible("Learning") then return is_answer and "Learning/Start" or nil end
        local reads, all = not balance or playing().level > 3, {}
        for _, leaf in ipairs(find_all("Game34Leaf")) do
            local y = place(leaf.body).y
            if leaf.Falling and leaf.isAnswer == is_answer and y < -190 and y > -900
                and (reads or visible(leaf.border)) then
                all[#all + 1] = balance and leaf.body or { place(leaf.body).x, y } -- Another one may cover it.
            end
        end
        return all
    end
end

play_game(34, "诗词落叶", {
    right = leaves(true),
    wrong = leaves(false),
    lenience = 1.25, -- A leaf that was missed comes again after some others.
})
